import { num } from './counts'

export const auto = {
  bar: {
    autoMode: 'Auto mode',
    needsOk: 'needs your OK on this computer',
    review: 'Review',
    paused: 'Paused',
    check: 'Check',
    resume: 'Resume',
    pause: 'Pause',
    sentToday: (n: number) => `Sent ${num(n)} today`,
    next: (when: string) => `next ${when}`,
    sending: 'sending…',
    toApplyYourself: (n: number) => `${num(n)} to apply yourself`,
  },
  authorize: {
    wordingChanged: 'The wording changed since you last agreed.',
    turnOn: 'Turn on auto mode',
  },
  /** Of a job that can be sent from the queue, but not by automatic mode. */
  youSend: 'Auto mode leaves it to you',
  /** Why a job is left to the user while the program applies by itself. */
  yourself: {
    unsupported: 'Site not supported',
    login: 'Needs a sign-in',
    captcha: 'Captcha',
    form: 'Form needs you',
    eligibility: 'Check you can apply',
    review: 'Updated filler: review it',
  },
}
