import type { nav as en } from '../en/nav'
import { num, plural } from './counts'

export const nav: typeof en = {
  main: 'Principal',
  waiting: (count) => `${num(count)} aguardando`,
  commonLeft: (n) => plural(n, { one: 'falta {n} pergunta comum', other: 'faltam {n} perguntas comuns' }),
  commonLeftTitle: 'Perguntas comuns sem resposta',
  runInProgress: 'Há uma busca em andamento',
  findingJobs: 'Buscando vagas…',
  previewData: 'Dados de exemplo',
  previewDataTitle: 'Rodando fora do aplicativo, com dados de exemplo',
  items: {
    dashboard: 'Painel',
    jobs: 'Vagas',
    queue: 'Fila de revisão',
    applications: 'Candidaturas',
    linkedin: 'LinkedIn',
    bank: 'Banco de experiências',
    profile: 'Perfil',
    settings: 'Configurações',
  },
  profileTabs: {
    about: 'Sobre você',
    experience: 'Experiência',
    answers: 'Respostas',
    automation: 'Automação',
    sources: 'Fontes',
  },
  pager: {
    pages: 'Páginas',
    showing: (first, last, total) => `Mostrando ${num(first)}–${num(last)} de ${num(total)}`,
    previous: 'Anterior',
    next: 'Próxima',
    page: (page, pages) => `Página ${num(page)} de ${num(pages)}`,
  },
  modal: {
    closeEsc: 'Fechar (Esc)',
  },
  copy: {
    copiedTo: (what) =>
      what ? `${what}: copiado para a área de transferência` : 'Copiado para a área de transferência',
    failed: (error) => `Não foi possível copiar: ${error} Selecione o texto e copie à mão.`,
  },
  openFile: {
    theFile: 'o arquivo',
    failed: (what, error) => `Não foi possível abrir ${what}: ${error}`,
    notYet: 'Ainda não disponível',
  },
}
