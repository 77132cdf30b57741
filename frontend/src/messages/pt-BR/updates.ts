import type { updates as en } from '../en/updates'
import { num } from './counts'

export const updates: typeof en = {
  title: 'Atualizações',
  version: (version) => `Versão ${version}`,
  loadFailed: (error) => `Não foi possível ler o estado das atualizações: ${error}`,
  lastChecked: (when) => `Última verificação: ${when}.`,
  progress: 'Andamento do download',
  whatsNew: (version) => `Novidades da ${version}`,
  autoCheck: 'Verificar atualizações automaticamente',
  restart: 'Reiniciar para atualizar',
  releasePage: 'Página de lançamento',
  checking: 'Verificando…',
  checkNow: 'Verificar agora',
  install: {
    appimage: 'AppImage',
    tarball: 'instalado neste computador',
    nsis: 'instalador do Windows',
    zip: 'zip portátil',
    macapp: 'app do macOS',
    other: 'esta cópia',
  },
  status: {
    disabled: 'As atualizações estão desligadas nesta versão.',
    checking: 'Verificando atualizações…',
    upToDate: 'O Quillon está atualizado.',
    available: (version) => `A versão ${version} está disponível.`,
    downloading: (version, percent) => `Baixando a versão ${version}… ${num(percent)}%`,
    waiting: (version) =>
      `A versão ${version} foi baixada. Ela será instalada quando as candidaturas em envio terminarem.`,
    ready: (version) => `A versão ${version} está instalada. Reinicie o Quillon para usá-la.`,
    error: 'Não foi possível verificar atualizações.',
    errorWith: (error) => `Não foi possível verificar atualizações: ${error}`,
    never: 'Ainda não verificado.',
  },
  banner: {
    available: 'Atualização disponível',
    version: (version) => `— a versão ${version}`,
    installed: 'está instalada. Reinicie para atualizar.',
    out: 'foi lançada. Baixe-a na página de lançamento.',
    hide: 'Ocultar até a próxima abertura',
  },
  crash: {
    title: 'Relatórios de erro',
    noneSaved: 'Nenhum salvo',
    saved: (count, pending) =>
      `${num(count)} ${count === 1 ? 'salvo' : 'salvos'}${pending > 0 ? `, ${num(pending)} não ${pending === 1 ? 'enviado' : 'enviados'}` : ''}`,
    loadFailed: (error) => `Relatórios de erro: ${error}`,
    send: 'Enviar relatórios de erro',
    lastFailed: (error) =>
      `O último envio falhou (${error}); ele será repetido após o próximo relatório ou na próxima abertura.`,
    whatsIn: 'O que há em um relatório',
    contents:
      'A versão do app, seu sistema, o erro e as últimas linhas do registro. E-mails, chaves, dados do seu perfil, nomes de pastas e parâmetros de endereços são removidos antes.',
    savedIn: 'Salvos em',
    deleteAll: 'Excluir relatórios salvos',
    options: {
      ask: { label: 'Perguntar', hint: 'Perguntamos uma vez, depois do próximo erro.' },
      always: { label: 'Enviar relatórios de erro', hint: 'Vão para o servidor do Quillon, sem a sua conta.' },
      never: { label: 'Não enviar', hint: 'Os relatórios ficam neste computador.' },
    },
    consent: {
      region: 'Relatórios de erro',
      hit: 'O Quillon encontrou um erro',
      body: 'e salvou um relatório neste computador. Enviar relatórios de erro para ajudar a corrigir problemas assim?',
      removed: 'Dados pessoais são removidos; os relatórios não são ligados à sua conta.',
      send: 'Enviar relatórios',
      dontSend: 'Não enviar',
      saveFailed: (error) => `Não foi possível salvar a escolha: ${error}`,
    },
  },
}
