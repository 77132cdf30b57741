import type { settings as en } from '../en/settings'
import { num } from './counts'

export const settings: typeof en = {
  title: 'Configurações',
  couldntSaveIt: (error) => `Não foi possível salvar: ${error}`,
  saveFailed: (error) => `Não foi possível salvar suas configurações: ${error}`,
  loadFailed: (error) => `Não foi possível carregar suas configurações: ${error}`,
  loading: 'Carregando configurações…',
  off: 'Desligado',
  tabs: { search: 'Busca de vagas', account: 'Conta', app: 'App', feedback: 'Sugestões' },
  feedback: {
    title: 'Ajude a melhorar o Quillon',
    intro:
      'Conte o que achou, peça um recurso ou relate um problema. Seu relato vai direto para a caixa de entrada da nossa equipe.',
    kind: 'Tipo de relato',
    kinds: { feedback: 'Opinião', feature: 'Pedido de recurso', bug: 'Relato de problema' },
    subject: 'Título',
    body: 'Descrição',
    placeholder:
      'O que aconteceu, ou o que você gostaria de melhorar? Para problemas, inclua os passos para reproduzir, o que você esperava e o que aconteceu.',
    privacy:
      'Enviamos só o título, a descrição, a versão do app e o sistema operacional. Perfil, currículo, e-mail da conta e registros não vão junto. Não inclua senhas nem outras informações sensíveis.',
    send: 'Enviar relato',
    sending: 'Enviando…',
    sent: (identifier) => `Obrigado! Recebemos seu relato (${identifier}).`,
    demo: 'Só uma prévia: os relatos enviados aqui são simulados, não entregues.',
    failed:
      'Não conseguimos confirmar a entrega. Seu rascunho foi mantido. Tente de novo sem alterá-lo, para evitar um relato repetido.',
  },
  errors: {
    runEveryHours: 'Um número inteiro de horas, de 1 a 168 (uma semana).',
    maxScorePerRun: 'Um número inteiro de 0 (desligado) a 5.000.',
    maxTailorPerRun: 'Um número inteiro de 0 (desligado) a 100.',
    minScoreToTailor: 'Um número inteiro de 0 a 100.',
    boards: 'Ligue pelo menos uma empresa ou busca; sem isso, nada é encontrado.',
    searches: (n) =>
      n === 1 ? 'Corrija ou remova a busca destacada.' : `Corrija ou remova as ${num(n)} buscas destacadas.`,
  },
  profile: {
    title: 'Perfil e regras de envio',
    upTo: (cap) => `Até ${num(cap)} ${cap === 1 ? 'candidatura' : 'candidaturas'} por dia`,
    autoSends: (score) => `o modo automático se candidata a vagas com nota ${num(score)} ou mais`,
    markedReady: (score) => `vagas com nota ${num(score)} ou mais ficam prontas`,
    reviewEach: 'você revisa cada lote',
    seniority: 'Senioridade',
    locations: 'Localizações',
    whereYouLive: (location) => `Onde você mora (${location}), se ficar vazio`,
    locationsExample: 'ex.: Brasil; Remoto LATAM',
    edit: 'Editar perfil',
  },
  schedule: {
    title: 'Agenda',
    auto: 'Buscar vagas automaticamente',
    autoHint: 'Enquanto o app estiver aberto.',
    runEvery: 'Buscar a cada',
    runEveryHint: 'Entre 1 e 168 horas.',
    runEveryOff: 'Ligue as buscas automáticas para usar.',
    hours: 'horas',
  },
  limits: {
    title: 'Limites por busca',
    scoreUpTo: 'Dar nota a até (0 = desligado)',
    scoreOff: 'Desligado: nada recebe nota nem é adaptado.',
    scoreHint: 'Vagas novas com nota a cada busca.',
    tailorUpTo: 'Adaptar até (0 = desligado)',
    tailorOff: 'Desligado: adapte a partir dos detalhes da vaga.',
    tailorHint: 'Currículos escritos a cada busca.',
    jobs: 'vagas',
    tailorFrom: 'Adaptar a partir da nota',
    orMore: 'ou mais',
    capped: (n) => `Só dá para adaptar vagas com nota: no máximo ${num(n)} por busca.`,
    triage: 'Filtrar vagas novas com IA antes de dar nota',
    triageHint: 'Descarta as vagas que não combinam com suas preferências. Para mudar isso, abra a vaga e dê nota.',
    agencies: 'Descartar também agências de recrutamento e agregadores de vagas',
  },
  bar: {
    saved: '✓ Salvo',
    fix: 'Corrija os campos destacados para salvar',
    unsaved: 'Alterações não salvas',
    discard: 'Descartar',
    save: 'Salvar configurações',
  },
  profileScreen: {
    title: 'Perfil',
    saveFailed: (error) => `Não foi possível salvar suas alterações: ${error}`,
  },
}
