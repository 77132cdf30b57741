import { num, plural } from './counts'

export const auto = {
  bar: {
    autoMode: 'Auto mode',
    needsOk: 'needs your OK on this computer',
    review: 'Review',
    paused: 'Paused',
    check: 'Check',
    resume: 'Resume',
    pause: 'Pause',
    sentToday: (n: number) => `sent ${num(n)} by itself today`,
    next: (when: string) => `next ${when}`,
    sending: 'sending…',
    needsAnswers: 'forms ask what only you can answer',
    untilSearch: 'waiting for the next search',
    untilTomorrow: "today's limit is reached, it goes on tomorrow",
    answer: (n: number) => plural(n, { one: 'Answer {n} question', other: 'Answer {n} questions' }),
    toApplyYourself: (n: number) => `${num(n)} left to you`,
  },
  authorize: {
    wordingChanged: 'The wording changed since you last agreed.',
    turnOn: 'Turn on auto mode',
  },
  /** Of a job that can be sent from the queue, but not by automatic mode. */
  youSend: "Auto mode can't send on this site",
  /** Why a job is left to the user while the program applies by itself. */
  yourself: {
    unsupported: 'Site not supported',
    login: 'Needs a sign-in',
    captcha: 'Captcha',
    form: 'Form needs you',
    eligibility: 'Check you can apply',
    level: 'Not your seniority',
    pay: 'Pays less than you want',
    review: 'Updated filler: review it',
  },
}
