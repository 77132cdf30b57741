import type { auto as en } from '../en/auto'
import { num, plural } from './counts'

export const auto: typeof en = {
  bar: {
    autoMode: 'Modo automático',
    needsOk: 'precisa do seu OK neste computador',
    review: 'Revisar',
    paused: 'Pausado',
    check: 'Conferir',
    resume: 'Retomar',
    pause: 'Pausar',
    sentToday: (n) => `enviou ${num(n)} sozinho hoje`,
    next: (when) => `próxima ${when}`,
    sending: 'enviando…',
    needsAnswers: 'há perguntas que só você pode responder',
    untilSearch: 'esperando a próxima busca',
    untilTomorrow: 'o limite de hoje foi atingido, continua amanhã',
    answer: (n) => plural(n, { one: 'Responder {n} pergunta', other: 'Responder {n} perguntas' }),
    toApplyYourself: (n) => plural(n, { one: '{n} fica para você', other: '{n} ficam para você' }),
  },
  authorize: {
    wordingChanged: 'O texto mudou desde a última vez que você concordou.',
    turnOn: 'Ligar o modo automático',
  },
  youSend: 'O modo automático não envia neste site',
  yourself: {
    unsupported: 'Site sem suporte',
    login: 'Precisa de login',
    captcha: 'Captcha',
    form: 'O formulário precisa de você',
    eligibility: 'Confira se você pode se candidatar',
    level: 'Fora da sua senioridade',
    pay: 'Paga menos do que você quer',
    review: 'Preenchedor atualizado: revise',
  },
}
