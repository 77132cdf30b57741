import type { recruiters as en } from '../en/recruiters'
import { num, plural } from './counts'

const recentConnections = (count: number) =>
  plural(count, { one: '{n} conexão mais recente', other: '{n} conexões mais recentes' })

export const recruiters: typeof en = {
  followUp: (title, company) =>
    `Acompanhando sua candidatura: ${title} em ${company}. As notas dizem que você se candidatou.`,
  notThisJob: 'Não é sobre esta vaga',
  posted: (name) => `${name} publicou esta vaga`,
  onYourList: 'Na sua lista',
  draftToPoster: 'Escrever uma nota para a pessoa',
  findAt: (company) => `Encontrar um recrutador em ${company}`,
  noteHelps: (company) =>
    `Uma nota curta a um recrutador em ${company} sobre esta candidatura pode fazer com que ela seja lida.`,
  find: 'Encontrar recrutadores',
  findText:
    'O Quillon procura a empresa na janela do LinkedIn, abre a página dela e lê a primeira página de recrutadores. Você só escolhe quem adicionar.',
  company: 'Empresa',
  companySample: 'Estrela Norte',
  keywords: 'Palavras-chave',
  region: 'Região',
  regionSample: 'Brasil',
  searching: 'Buscando no LinkedIn…',
  several: 'O LinkedIn tem mais de uma empresa com esse nome. Qual delas?',
  notExact: (name) => `O LinkedIn não tem uma empresa chamada exatamente “${name}”. É uma destas?`,
  noCompany: 'O LinkedIn não mostrou nenhuma empresa com esse nome. Abra a página dela na janela do LinkedIn e use-a:',
  useOpen: 'Usar a empresa aberta no LinkedIn',
  pick: 'Escolha quem adicionar',
  read: (when) => `Lida ${when}`,
  add: (count) => `Adicionar ${num(count)} à minha lista de contatos`,
  readOpen: 'Ler a página aberta',
  drafting: (i, n) => `Escrevendo a nota ${num(i)} de ${num(n)}…`,
  added: (count) => `${num(count)} na lista. As notas estão em “Contato com recrutadores”.`,
  more: 'Para ver mais, vá à próxima página de resultados no LinkedIn e leia-a aqui.',
  list: 'Recrutadores nesta página, os melhores primeiro',
  addOne: (name) => `Adicionar ${name}`,
  statusOnList: (status) => `${status} · na sua lista`,
  checkTitle: 'Confira o cargo',
  low: 'Prioridade menor',
  mutual: (count) => `${num(count)} em comum`,
  nobody: (keywords, company) =>
    `Ninguém com “${keywords}” ${company ? `em ${company}` : 'na busca desta empresa no LinkedIn'}. Empresas menores muitas vezes não têm recrutador com esse cargo: tente palavras mais amplas.`,
  searchFor: (words) => `Buscar “${words}”`,
  noPeople:
    'O LinkedIn não mostra ninguém nesta busca. Tente outras palavras-chave, ou abra outra busca na janela do LinkedIn.',
  soFar: (count) =>
    plural(count, { one: '{n} recrutador na sua lista até agora.', other: '{n} recrutadores na sua lista até agora.' }),
  board: {
    check: 'Verificar aceites',
    checkText:
      'Lê suas conexões mais recentes em segundo plano: as notas enviadas cujo recrutador está entre elas passam para Aceita.',
    pending: (seen, waiting) =>
      `${plural(seen, { one: '{n} convite pendente lido', other: '{n} convites pendentes lidos' })}: ${plural(waiting, { one: '{n} das suas notas ainda espera', other: '{n} das suas notas ainda esperam' })}.`,
    accepted: (count) => plural(count, { one: '{n} recrutador aceitou', other: '{n} recrutadores aceitaram' }),
    ofYour: (seen) => ` (entre ${recentConnections(seen)}).`,
    noneAccepted: (seen) => `Nenhum recrutador das suas notas enviadas está entre ${recentConnections(seen)}.`,
    messagesDue: (count) =>
      `${plural(count, { one: '{n} recrutador que aceitou tem', other: '{n} recrutadores que aceitaram têm' })} uma mensagem sobre sua candidatura esperando.`,
    label: 'Andamento com recrutadores',
    nobody: 'Ninguém aqui',
    about: (title) => `Sobre ${title}`,
    messageSent: '✓ Mensagem enviada',
    send: 'Enviar sua mensagem',
    moveBack: (name, status) => `Voltar ${name} para ${status}`,
    moveOn: (name, status) => `Avançar ${name} para ${status}`,
    moveTo: (name) => `Mover ${name} para`,
    showSkipped: (count) =>
      plural(count, { one: 'Mostrar {n} recrutador pulado', other: 'Mostrar {n} recrutadores pulados' }),
    hideSkipped: (count) =>
      plural(count, { one: 'Ocultar {n} recrutador pulado', other: 'Ocultar {n} recrutadores pulados' }),
    toDrafts: 'Voltar para rascunhos',
  },
  stats: {
    title: 'Seus números no LinkedIn',
    lastRead: (when) => `Última leitura: ${when}.`,
    notRead: 'Ainda não lidos.',
    how: 'Lidos em segundo plano na sua página de análises, no máximo uma vez por dia por conta própria.',
    refresh: 'Atualizar números',
    missing: (names) => `Não encontrados desta vez: ${names.join(', ')}.`,
    none: 'Ainda não há leituras. “Atualizar números” lê sua página de análises em segundo plano.',
    metrics: {
      profileViews: 'Visualizações do perfil',
      searchAppearances: 'Aparições em buscas',
      postImpressions: 'Impressões de publicações',
      connections: 'Conexões',
      followers: 'Seguidores',
    },
    since: (change, date) => `${change} desde ${date}`,
    table: 'Tabela',
    readOn: 'Lido em',
    aria: (title, count, first, last, latest) =>
      `${title}: ${plural(count, { one: '{n} leitura', other: '{n} leituras' })} de ${first} a ${last}, a mais recente ${latest}. Use as setas para ler cada uma.`,
  },
}
