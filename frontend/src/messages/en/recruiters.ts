import { num, plural } from './counts'

const recentConnections = (count: number) =>
  plural(count, { one: '{n} most recent connection', other: '{n} most recent connections' })

export const recruiters = {
  followUp: (title: string, company: string) =>
    `Following up on your application: ${title} at ${company}. The notes say you applied.`,
  notThisJob: 'Not about this job',
  posted: (name: string) => `${name} posted this job`,
  onYourList: 'On your list',
  draftToPoster: 'Draft a note to them',
  findAt: (company: string) => `Find a recruiter at ${company}`,
  noteHelps: (company: string) =>
    `A short note to a recruiter at ${company} about this application can help it get read.`,
  find: 'Find recruiters',
  findText:
    'Quillon looks the company up in the LinkedIn window, opens its page and reads the first page of its recruiters. You only pick who to add.',
  company: 'Company',
  companySample: 'Northstar',
  keywords: 'Keywords',
  region: 'Region',
  regionSample: 'Brazil',
  searching: 'Searching LinkedIn…',
  several: 'LinkedIn has more than one company by that name. Which one?',
  notExact: (name: string) => `LinkedIn has no company named exactly “${name}”. Is it one of these?`,
  noCompany: 'LinkedIn showed no company by that name. Open its page in the LinkedIn window, then use it:',
  useOpen: 'Use the company open in LinkedIn',
  pick: 'Pick who to add',
  read: (when: string) => `Read ${when}`,
  add: (count: number) => `Add ${num(count)} to my outreach list`,
  readOpen: 'Read the open page',
  drafting: (i: number, n: number) => `Drafting note ${num(i)} of ${num(n)}…`,
  added: (count: number) => `Added ${num(count)}. Their notes are in “Recruiter outreach”.`,
  more: 'For more, go to the next page of results in LinkedIn, then read it here.',
  list: 'Recruiters on this page, best first',
  addOne: (name: string) => `Add ${name}`,
  statusOnList: (status: string) => `${status} · on your list`,
  checkTitle: 'Check the title',
  low: 'Lower priority',
  mutual: (count: number) => `${num(count)} mutual`,
  nobody: (keywords: string, company: string) =>
    `No one matching “${keywords}” ${company ? `at ${company}` : 'on this company’s LinkedIn search'}. Smaller companies often have no recruiter by that title: try broader words.`,
  searchFor: (words: string) => `Search for “${words}”`,
  noPeople:
    'LinkedIn shows no people for this search. Try other keywords, or open a different search in the LinkedIn window.',
  soFar: (count: number) =>
    plural(count, { one: '{n} recruiter on your list so far.', other: '{n} recruiters on your list so far.' }),
  board: {
    check: 'Check acceptances',
    checkText:
      'Reads your most recent connections in the background: sent notes whose recruiter is among them move to Accepted.',
    pending: (seen: number, waiting: number) =>
      `Read ${plural(seen, { one: '{n} pending invitation', other: '{n} pending invitations' })}: ${plural(waiting, { one: '{n} of your notes is', other: '{n} of your notes are' })} still waiting.`,
    accepted: (count: number) => plural(count, { one: '{n} recruiter accepted', other: '{n} recruiters accepted' }),
    ofYour: (seen: number) => ` (of your ${recentConnections(seen)}).`,
    noneAccepted: (seen: number) => `None of your sent notes' recruiters are among your ${recentConnections(seen)}.`,
    messagesDue: (count: number) =>
      `${plural(count, { one: '{n} recruiter who accepted has', other: '{n} recruiters who accepted have' })} a message about your application waiting.`,
    label: 'Recruiter pipeline',
    nobody: 'Nobody here',
    about: (title: string) => `About ${title}`,
    messageSent: '✓ Message sent',
    send: 'Send your message',
    moveBack: (name: string, status: string) => `Move ${name} back to ${status}`,
    moveOn: (name: string, status: string) => `Move ${name} on to ${status}`,
    moveTo: (name: string) => `Move ${name} to`,
    showSkipped: (count: number) =>
      plural(count, { one: 'Show {n} skipped recruiter', other: 'Show {n} skipped recruiters' }),
    hideSkipped: (count: number) =>
      plural(count, { one: 'Hide {n} skipped recruiter', other: 'Hide {n} skipped recruiters' }),
    toDrafts: 'Back to drafts',
  },
  stats: {
    title: 'Your LinkedIn numbers',
    lastRead: (when: string) => `Last read ${when}.`,
    notRead: 'Not read yet.',
    how: 'Read in the background from your analytics page, at most once a day by itself.',
    refresh: 'Refresh stats',
    missing: (names: string[]) => `Not found this time: ${names.join(', ')}.`,
    none: 'No readings yet. “Refresh stats” reads your analytics page in the background.',
    metrics: {
      profileViews: 'Profile views',
      searchAppearances: 'Search appearances',
      postImpressions: 'Post impressions',
      connections: 'Connections',
      followers: 'Followers',
    },
    since: (change: string, date: string) => `${change} since ${date}`,
    table: 'Table',
    readOn: 'Read on',
    aria: (title: string, count: number, first: string, last: string, latest: string) =>
      `${title}: ${plural(count, { one: '{n} reading', other: '{n} readings' })} from ${first} to ${last}, latest ${latest}. Use the arrow keys to read each one.`,
  },
}
