import { listOf, num, plural } from './counts'

export const auto = {
  bar: {
    autoMode: 'Auto mode',
    needsOk: 'needs your OK on this computer',
    review: 'Review',
    paused: 'Paused',
    check: 'Check',
    resume: 'Resume',
    pause: 'Pause',
    pauseIt: 'Pause auto mode',
    sentToday: (n: number) => `sent ${num(n)} by itself today`,
    next: (when: string) => `next ${when}`,
    choosing: 'looking for the next job to send…',
    dryRun: (company: string) => `dry run for ${company}, nothing is sent yet`,
    sending: 'sending…',
    sendingTo: (company: string) => `sending to ${company}…`,
    // While it rests: what holds it up, and what makes it go on.
    limitReached: "today's limit is reached",
    needsAnswers: 'some forms wait for your answers',
    searching: 'goes on when this search is done',
    untilSearch: (when: string) => (when ? `goes on after the next search, ${when}` : 'goes on after the next search'),
    noSearch: 'goes on after the next search, but automatic searches are off:',
    searchByItself: 'Turn them on',
    answer: (n: number) => plural(n, { one: 'Answer {n} question', other: 'Answer {n} questions' }),
    toApplyYourself: (n: number) => `${num(n)} left to you`,
  },
  limits: {
    title: 'What it sends',
    score: (score: number) => `Jobs in the review queue with a match score of ${num(score)} or higher.`,
    numbers: (day: number, company: number) =>
      `At most ${num(day)} a day, and ${num(company)} to the same company in 30 days.`,
    sites: (sites: string[]) => `Auto mode sends only on ${listOf(sites)}. On other sites you send.`,
    change: 'You can change these limits under Profile, Automation, and pause it at any time.',
  },
  authorize: {
    wordingChanged: 'The wording changed since you last agreed.',
    turnOn: 'Turn on auto mode',
  },
  /** Why a job is left to the user while the program applies by itself. */
  yourself: {
    unsupported: "Auto mode can't send on this site",
    unlisted: "Auto mode sends only what a company's own board lists",
    login: 'Needs a sign-in',
    captcha: 'Captcha',
    form: 'Form needs you',
    eligibility: 'Check you can apply',
    level: 'Not your seniority',
    pay: 'Pays less than you want',
    review: 'Updated filler: review it',
  },
}
