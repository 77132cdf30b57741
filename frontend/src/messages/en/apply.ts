export const apply = {
  resumeChoice: {
    title: 'Choose a resume',
    body: 'This job doesn’t have a resume ready. Tailor one for this position, or use the default resume built from your profile without AI changes.',
    waiting:
      'The resume is still being prepared. Wait for it to finish, then check again. Your application has not been sent.',
    safe: 'Next, we’ll run a dry run. Nothing is sent until you review the result and confirm sending separately.',
    default: 'Use default resume',
    tailor: 'Tailor for this job',
    check: 'Check again',
  },
}
