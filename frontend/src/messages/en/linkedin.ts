export const linkedin = {
  assist: {
    save: 'Save',
    send: 'Send',
    phase: {
      launching: 'Opening the LinkedIn window…',
      waitingForLogin: 'Sign in to LinkedIn in the window that opened. Quillon never sees your password.',
      openingProfile: "Opening the recruiter's profile in the LinkedIn window…",
      openingEdit: 'Opening the edit box in the LinkedIn window…',
      needsOpen:
        'In the LinkedIn window, click the outlined Connect button (it may be under More), then “Add a note”. Quillon pastes your note there.',
      needsOpenBare: 'In the LinkedIn window, click the outlined Connect button (it may be under More).',
      needsOpenMessage:
        'In the LinkedIn window, click the outlined Message button. Quillon types your message into the conversation.',
      waitingBare: 'Waiting for you to click “Send without a note” in the LinkedIn window.',
      fallback: (button: string, copied: boolean) =>
        `Quillon couldn't find the box on that page.${copied ? ' The text is on your clipboard:' : ''} paste it in the LinkedIn window and click ${button} yourself, then mark it here.`,
      waiting: (button: string) => `Filled in. Waiting for you to click ${button} in the LinkedIn window.`,
      waitingSave:
        'Filled in. Saving in a moment. To change the text first, edit it in the LinkedIn window and click Save yourself.',
      saving: 'Clicked Save. Waiting for LinkedIn to confirm…',
      applied: 'Saved on LinkedIn by you. Marked as done.',
      appliedByApp: 'Saved on LinkedIn. Marked as done.',
      sent: 'Sent by you on LinkedIn. Marked as sent.',
      dismissedOutreach: 'The note box closed without Send. Skip this recruiter, or try again.',
      dismissed: "The box closed without Save (or Quillon couldn't tell). If you saved it, mark it as done.",
      blocked: 'LinkedIn showed a warning, so Quillon stopped.',
      already: 'LinkedIn already shows an invitation to them as pending.',
      timedOut: 'Nothing happened for 15 minutes, so Quillon stopped waiting. Nothing was recorded.',
      windowClosed: 'The LinkedIn window was closed. Nothing was recorded.',
      stopped: 'Stopped. Nothing was recorded.',
      error: (error: string) => `Couldn't do it: ${error}`,
    },
  },
}
