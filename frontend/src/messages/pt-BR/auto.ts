import type { auto as en } from '../en/auto'
import { listOf, num, plural } from './counts'

export const auto: typeof en = {
  bar: {
    autoMode: 'Modo automático',
    needsOk: 'precisa do seu OK neste computador',
    review: 'Revisar',
    paused: 'Pausado',
    check: 'Conferir',
    resume: 'Retomar',
    pause: 'Pausar',
    pauseIt: 'Pausar o modo automático',
    sentToday: (n) => `enviou ${num(n)} sozinho hoje`,
    next: (when) => `próxima ${when}`,
    choosing: 'escolhendo a próxima vaga…',
    dryRun: (company) => `simulação para ${company}, nada é enviado ainda`,
    sending: 'enviando…',
    sendingTo: (company) => `enviando para ${company}…`,
    limitReached: 'o limite de hoje foi atingido',
    needsAnswers: 'alguns formulários esperam suas respostas',
    searching: 'continua quando esta busca terminar',
    untilSearch: (when) => (when ? `continua depois da próxima busca, ${when}` : 'continua depois da próxima busca'),
    noSearch: 'continua depois da próxima busca, mas a busca automática está desligada:',
    searchByItself: 'Ligar',
    answer: (n) => plural(n, { one: 'Responder {n} pergunta', other: 'Responder {n} perguntas' }),
    toApplyYourself: (n) => plural(n, { one: '{n} fica para você', other: '{n} ficam para você' }),
  },
  limits: {
    title: 'O que ele envia',
    score: (score) => `Vagas da fila de revisão com nota ${num(score)} ou mais.`,
    numbers: (day, company) => `No máximo ${num(day)} por dia, e ${num(company)} para a mesma empresa em 30 dias.`,
    sites: (sites) => `O modo automático só envia nestes sites: ${listOf(sites)}. Nos outros, quem envia é você.`,
    change: 'Você pode mudar esses limites em Perfil, Automação, e pausar quando quiser.',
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
    review: 'Preenchedor atualizado: revise',
  },
}
