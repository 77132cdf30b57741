import type { queue as en } from '../en/queue'
import { applicationCount, num, plural } from './counts'

export const queue: typeof en = {
  title: 'Fila de revisão',
  lede: 'Simule primeiro: a simulação preenche cada formulário e para antes do envio.',
  capOf: (cap) => `de ${applicationCount(cap)} ainda disponíveis hoje`,
  loadFailed: (error) => `Não foi possível carregar a fila: ${error}`,
  loading: 'Carregando a fila de revisão…',
  emptyTitle: 'Nada aguardando revisão',
  emptyMessage: 'Vagas com currículo adaptado aparecem aqui, prontas para enviar.',
  emptyNow: 'A fila está vazia agora.',
  browse: 'Ver vagas',
  listLabel: 'Candidaturas na fila',

  tickFirst: 'Marque o que você quer simular ou enviar.',
  selected: (n) => `${num(n)} selecionada${n === 1 ? '' : 's'}`,
  selectAll: (n) => `Selecionar todas as ${num(n)}`,
  dryRunSelected: (n) => (n ? `Simular selecionadas (${num(n)})` : 'Simular selecionadas'),
  submitSelected: (n) => (n ? `Enviar selecionadas (${num(n)})…` : 'Enviar selecionadas…'),
  needDryRun: (needing, chosen, companies) =>
    `${
      chosen === 1 ? 'Esta precisa' : `${num(needing)} das selecionadas ${needing === 1 ? 'precisa' : 'precisam'}`
    } de uma simulação nova antes do envio: ${companies}.`,
  needAnswers: (n, companies) =>
    `${plural(n, {
      one: '{n} candidatura espera',
      other: '{n} candidaturas esperam',
    })} respostas que só você pode confirmar: ${companies}.`,
  andMore: (n) => `mais ${num(n)}`,
  capUsed: 'O limite de hoje acabou. Simulações continuam funcionando; os envios voltam amanhã.',
  overCap: (left) =>
    `Só ${plural(left, {
      one: 'mais {n} candidatura pode ser enviada',
      other: 'mais {n} candidaturas podem ser enviadas',
    })} hoje. Selecione ${num(left)} ou menos para enviar.`,
  manual: (n) =>
    `${
      n === 1 ? 'Uma vaga precisa' : `${num(n)} vagas precisam`
    } que você se candidate no site da empresa: use “Candidatar-se”.`,

  showAll: (n) => `Mostrar todas as ${num(n)}`,

  selectAria: (title, company) => `Selecionar ${title} na ${company}`,
  titleMaybeSent: 'Talvez já tenha sido enviada; abra para conferir',
  titleCantFill: 'O app não consegue preencher o formulário deste site; candidate-se no site da empresa',
  tagMaybeSent: 'Pode ter sido enviada — confira antes',
  appliedThrough: (source) => `Candidatura feita pela ${source}`,
  appliedAlready: 'Você já se candidatou a esta vaga',
  titleAppliedThrough: 'Você já se candidatou a esta vaga, por outro anúncio dela',
  against: 'Não é mais o que você quer',
  titleAgainst:
    'Você mudou o que quer depois que ela entrou na fila. O modo automático a deixa com você; você ainda pode enviar',
  ready: 'Pronta para enviar',
  strongMatch: 'Entre as melhores',
  cantFill: 'o app não consegue preencher',
  dryRun: 'Simular',
  dryRunHidden: (title, company) => ` ${title} na ${company}`,
  applyYourself: 'Candidatar-se',
  applyYourselfHidden: (company) => ` na ${company}`,
  preview: 'Ver currículo',
  previewHidden: (company) => ` adaptado para ${company}`,
  details: 'Detalhes',

  modeSending: 'Enviando',
  modeDryRun: 'Simulação',
  progressTitle: (mode, done, all) => `${mode}: ${num(done)} de ${num(all)}`,
  resultsTitle: (mode) => (mode === 'submit' ? 'Resultado do envio' : 'Resultado da simulação'),
  stop: 'Parar',
  stopping: 'Parando depois da etapa atual…',
  stopAgain: 'Parar de novo',
  clearResults: 'Limpar resultados',
  hintStopping: 'Parando: a vaga em andamento para na próxima etapa e as outras não começam. Nada mais é enviado.',
  hintDryRun: 'Preenchendo cada formulário em uma janela do navegador em segundo plano. Nada é enviado.',
  hintSending: 'Enviando uma de cada vez.',
  stage: {
    opening: 'Abrindo o formulário',
    filling: 'Preenchendo seus dados',
    answering: 'Respondendo perguntas',
    uploading: 'Enviando arquivos',
    attaching: 'Anexando arquivos',
    reviewing: 'Conferindo os campos',
    submitting: 'Enviando',
    updating: 'Procurando uma atualização da integração do site',
    code: 'O site mandou um código por e-mail: digite-o na janela do navegador e envie',
    done: 'Concluída',
    error: 'Parada',
  },
  live: {
    wontStart: 'Não vai começar',
    waiting: 'Aguardando',
    stopped: 'Parada',
    overCap: 'Acima do limite de hoje; não enviada',
    maybeSent: 'Pode ter sido enviada — confira seu e-mail ou o portal da empresa',
    blocked: 'Bloqueada, não enviada',
  },
  startFailed: (mode, error) =>
    `${mode === 'submit' ? 'O envio não começou' : 'A simulação não começou'}: ${error}`,
  runAgain: 'Rodar de novo',
  reviewSendAgain: 'Revisar e enviar de novo…',
  noResults: 'Nenhum resultado voltou.',
  tally: {
    sent: (n) => `${num(n)} enviada${n === 1 ? '' : 's'}`,
    filled: (n) => `${num(n)} preenchida${n === 1 ? '' : 's'}`,
    failed: (n) => `${num(n)} com falha`,
    overCap: (n) => `${num(n)} acima do limite de hoje`,
    blocked: (n) => `${num(n)} bloqueada${n === 1 ? '' : 's'}`,
    maybeSent: (n) => `${num(n)} talvez enviada${n === 1 ? '' : 's'}`,
    leftToFinish: (n) => `${num(n)} enviada${n === 1 ? '' : 's'}, com um passo seu pendente`,
    stopped: (n) => `${num(n)} parada${n === 1 ? '' : 's'}`,
  },
  youStopped: 'Você parou o lote.',
  stoppedSubmit: 'Vagas que não foram enviadas continuam na fila.',
  stoppedDryRun: 'Vagas que a simulação não alcançou mantêm o estado anterior.',
  notSent: 'Não enviadas:',
  blockedNote: (n) =>
    `${applicationCount(n)} ${n === 1 ? 'foi bloqueada' : 'foram bloqueadas'} antes do envio. Abra ${
      n === 1 ? 'o resultado' : 'cada resultado'
    } abaixo para ver o que fazer antes.`,
  maybeSentTitle: 'Pode ter sido enviada — confira seu e-mail ou o portal da empresa antes de tentar de novo.',
  maybeSentNote: (n) =>
    `O botão de envio foi clicado em ${applicationCount(n)}, mas não veio confirmação. ${n === 1 ? 'A vaga fica' : 'As vagas ficam'} fora da fila para nada ir duas vezes.`,
  overCapNote: (n, cap) =>
    `${applicationCount(n)} não ${n === 1 ? 'foi enviada' : 'foram enviadas'}: o limite de hoje${
      cap && ` (${cap})`
    } foi atingido. ${n === 1 ? 'Ela continua' : 'Elas continuam'} na fila para amanhã.`,
  wentThrough: (n) => plural(n, { one: '{n} simulação deu certo.', other: '{n} simulações deram certo.' }),
  checkThenSend: 'Confira os campos destacados e depois envie.',
  submitThese: (n) => (n === 1 ? 'Enviar…' : `Enviar estas ${num(n)}…`),

  expiry: {
    check: 'Procurar encerradas',
    checkTitle: 'Confere cada vaga no site dela. As encerradas saem da fila; os currículos são mantidos.',
    checking: (done, all) => `Conferindo ${num(done)} de ${num(all)}…`,
    stop: 'Parar',
    stopHidden: ' de procurar vagas encerradas',
    result: (cancelled, checked, all, expired, unknown) =>
      `${cancelled ? `Parou em ${num(checked)} de ${num(all)}` : `${num(checked)} conferida${checked === 1 ? '' : 's'}`} · ${
        [
          expired && `${num(expired)} encerrada${expired === 1 ? '' : 's'}`,
          unknown && `${num(unknown)} sem como conferir`,
        ]
          .filter(Boolean)
          .join(', ') || 'nenhuma encerrada'
      }`,
    undo: 'Desfazer',
    undoHidden: (n) => `: devolver ${n === 1 ? 'a vaga encerrada' : `as ${num(n)} vagas encerradas`} à fila`,
    undone: (n) => (n ? `${num(n)} de volta à fila.` : 'Nenhuma voltou: elas mudaram desde então.'),
    see: 'Ver quais',
    failed: (error) => `Não foi possível conferir a fila: ${error}`,
    undoFailed: (error) => `Não foi possível devolvê-las: ${error}`,
  },
}
