import type { auto as en } from '../en/auto'
import { num } from './counts'

export const auto: typeof en = {
  bar: {
    autoMode: 'Modo automático',
    needsOk: 'precisa do seu OK neste computador',
    review: 'Revisar',
    paused: 'Pausado',
    check: 'Conferir',
    resume: 'Retomar',
    pause: 'Pausar',
    sentToday: (n) => `${num(n)} ${n === 1 ? 'enviada' : 'enviadas'} hoje`,
    next: (when) => `próxima ${when}`,
    sending: 'enviando…',
    toApplyYourself: (n) => `${num(n)} para você se candidatar`,
  },
  authorize: {
    wordingChanged: 'O texto mudou desde a última vez que você concordou.',
    turnOn: 'Ligar o modo automático',
  },
  youSend: 'Esta fica para você enviar',
  yourself: {
    unsupported: 'Site sem suporte',
    login: 'Precisa de login',
    captcha: 'Captcha',
    form: 'O formulário precisa de você',
    eligibility: 'Confira se você pode se candidatar',
    review: 'Preenchedor atualizado: revise',
  },
}
