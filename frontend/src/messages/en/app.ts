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
  privacy: 'Your profile is kept on this computer and in your account.',
  /** While the profile can't be kept in the account. */
  privacyHere: 'Your profile is kept on this computer.',
}
