export const auto = {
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
