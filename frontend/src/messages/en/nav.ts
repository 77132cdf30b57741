import { num, plural } from './counts'

export const nav = {
  main: 'Main',
  waiting: (count: number) => `${num(count)} waiting`,
  commonLeft: (n: number) => plural(n, { one: '{n} common question left', other: '{n} common questions left' }),
  commonLeftTitle: 'Common questions left',
  runInProgress: 'A run is in progress',
  findingJobs: 'Finding jobs…',
  previewData: 'Preview data',
  previewDataTitle: 'Running outside the desktop app with fake data',
  items: {
    dashboard: 'Dashboard',
    jobs: 'Jobs',
    queue: 'Review queue',
    applications: 'Applications',
    linkedin: 'LinkedIn',
    bank: 'Experience bank',
    profile: 'Profile',
    settings: 'Settings',
  },
  profileTabs: {
    about: 'About you',
    experience: 'Experience',
    answers: 'Answers',
    automation: 'Automation',
    sources: 'Sources',
  },
  pager: {
    pages: 'Pages',
    showing: (first: number, last: number, total: number) => `Showing ${num(first)}–${num(last)} of ${num(total)}`,
    previous: 'Previous',
    next: 'Next',
    page: (page: number, pages: number) => `Page ${num(page)} of ${num(pages)}`,
  },
  modal: {
    closeEsc: 'Close (Esc)',
  },
  copy: {
    copiedTo: (what: string) => (what ? `Copied ${what} to the clipboard` : 'Copied to the clipboard'),
    failed: (error: string) => `Couldn't copy: ${error} Select the text and copy it by hand.`,
  },
  openFile: {
    theFile: 'the file',
    failed: (what: string, error: string) => `Couldn't open ${what}: ${error}`,
    notYet: 'Not available yet',
  },
}
