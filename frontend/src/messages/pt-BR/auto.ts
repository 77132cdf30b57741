import type { auto as en } from '../en/auto'

export const auto: typeof en = {
  yourself: {
    unsupported: 'Site sem suporte',
    login: 'Precisa de login',
    captcha: 'Captcha',
    form: 'O formulário precisa de você',
    eligibility: 'Confira se você pode se candidatar',
    review: 'Preenchedor atualizado: revise',
  },
}
