import { listOf, num, plural } from './counts'

export const auto = {
  bar: {
    autoMode: 'Auto mode',
    needsOk: 'needs your OK on this computer',
    elsewhere: 'is off here: you switched it on on another computer',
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
    searching: 'goes on when this search is done',
    nothingNow: 'nothing to send now',
    looks: (when: string) => `looks again ${when}`,
    answer: (n: number) => plural(n, { one: 'Answer {n} question', other: 'Answer {n} questions' }),
    toApplyYourself: (n: number) => `${num(n)} left to you`,
  },
  limits: {
    title: 'What it sends',
    score: (score: number) => `Jobs in the review queue with a match score of ${num(score)} or higher.`,
    numbers: (day: number, company: number) =>
      `At most ${num(day)} a day, and ${num(company)} to the same company in 30 days.`,
    sites: (sites: string[]) => `Auto mode sends only on ${listOf(sites)}. On other sites you send.`,
    whileOpen: 'It works while Quillon is open and this computer is awake.',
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
    code: 'Emails you a code: send it while you are here',
    form: 'Form needs you',
    eligibility: 'Check you can apply',
    level: 'Not your seniority',
    pay: 'Pays less than you want',
    review: 'Updated filler: review it',
    wishes: 'Against what you want now',
    resume: 'You chose your own resume: send it yourself',
    perhaps_sent: 'May have been sent: check your email',
  },
  /** Why a job that it will send itself waits. */
  waits: {
    documents: 'its documents are being made',
    company: 'this company got enough applications in the last 30 days',
    elsewhere: 'you dealt with the same opening on another site',
    questions: 'its form waits for your answers',
    mail: 'the site emailed you a link to confirm your address',
    again: "the site or the service didn't work",
  },
  waiting: {
    title: 'What auto mode has before it',
    yours: (n: number) => plural(n, { one: '{n} job is left to you', other: '{n} jobs are left to you' }),
    later: (n: number) => plural(n, { one: '{n} job waits', other: '{n} jobs wait' }),
    more: (n: number) => `and ${num(n)} more`,
    again: (when: string) => `tried again ${when}`,
    show: 'Show them',
  },
}
