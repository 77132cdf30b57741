import { num } from './counts'

export const recruiting = {
  interviewKind: {
    '': 'Interview',
    phone_screen: 'Phone screen',
    technical: 'Technical',
    system_design: 'System design',
    behavioral: 'Behavioral',
    onsite: 'On-site',
    hiring_manager: 'Hiring manager',
    final: 'Final round',
    other: 'Other',
  },
  outcome: { pending: 'Upcoming', passed: 'Passed', failed: "Didn't pass", cancelled: 'Cancelled' },
  upcoming: {
    title: 'Upcoming interviews',
    with: (interviewer: string) => ` with ${interviewer}`,
    applications: 'Applications',
  },
  rounds: {
    title: 'Interview rounds',
    add: 'Add a round',
    none: 'No rounds yet.',
    dateNotSet: 'date not set',
    roundN: (n: number) => ` round ${num(n)}`,
    editRound: 'Edit the round',
    when: 'When',
    type: 'Type',
    interviewer: 'Interviewer',
    interviewerPlaceholder: 'Name, role',
    outcome: 'Outcome',
    notes: 'Notes',
    notesPlaceholder: 'Topics, questions asked, what to prepare next',
    save: 'Save round',
    saveFailed: (error: string) => `Couldn't save the round: ${error}`,
    deleteFailed: (error: string) => `Couldn't delete it: ${error}`,
  },
}
