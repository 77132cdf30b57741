export const app = {
  steps: {
    linkedin: { label: 'LinkedIn', hint: 'Import your profile' },
    resume: { label: 'Resume', hint: 'Add the details' },
    about: { label: 'About you', hint: "What you're looking for" },
    review: { label: 'Review', hint: 'Check every fact' },
    answers: { label: 'Answers', hint: 'Common form questions' },
    automation: { label: 'Automation', hint: 'How hands-off to be' },
  },
  skipped: 'Skipped',
  couldntOpenProfile: "Couldn't open your profile",
  couldntOpenHint:
    'If it keeps failing, check that Quillon can write to its data folder, then close it and start it again.',
  draftRefused:
    "What you type can't be kept: this computer refuses to store it. Check that its disk isn't full. Until then it is lost when the window closes.",
  closing: {
    sending: {
      title: 'An application is being sent',
      text: 'If you close Quillon now, it is stopped before it is sent, or nobody sees whether it arrived.',
    },
    unsaved: {
      title: "Something you typed isn't saved",
      text: "It couldn't be saved. Check that this computer's disk isn't full, then try again. If you close Quillon now, it is lost.",
    },
    stay: 'Keep it open',
    close: 'Close anyway',
  },
  privacy: 'Your profile is kept on this computer and in your account.',
  /** While the profile can't be kept in the account. */
  privacyHere: 'Your profile is kept on this computer.',
}
