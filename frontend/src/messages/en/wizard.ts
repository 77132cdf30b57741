export const wizard = {
  intro: {
    eyebrow: 'Welcome to Quillon',
    title: 'Find jobs that fit, and apply with less effort',
    lede: 'Quillon learns your experience once. Then it finds jobs that fit, tailors your resume for each one and fills in the application. You decide what gets sent.',
    phasesLabel: 'How it works',
    phases: [
      {
        title: 'Prepare',
        text: "Your profile, from LinkedIn and your resume. That's this setup; it saves as you go.",
      },
      {
        title: 'Review',
        text: 'The app finds and scores jobs, tailors a resume and fills in each form. You check them.',
      },
      { title: 'Send', text: 'You send, or auto mode sends strong matches within the limits you set.' },
    ],
    piecesSummary: 'How the pieces fit together',
    pieces: [
      {
        name: 'LinkedIn',
        text: 'Read once to fill in your work history. You log in yourself; nothing is posted.',
      },
      { name: 'Resume', text: "Adds the results, tools and contact details LinkedIn doesn't have." },
      {
        name: 'Experience bank',
        text: 'Your real achievements, with numbers. Tailoring picks the most relevant and never invents any.',
      },
      {
        name: 'LinkedIn suggestions',
        text: 'Edits that make your LinkedIn profile stronger, from the same facts. You pick which to make.',
      },
      { name: 'Job search', text: 'Looks on job boards for your target roles and scores how well each job fits you.' },
      { name: 'Applying', text: 'For each job the app prepares, you review, then you or auto mode sends.' },
    ],
    open: 'How Quillon works',
    cardText: 'What the app does and how its parts fit together.',
    see: 'See the introduction',
  },
}
