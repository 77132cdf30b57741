import type { platform as en } from '../en/platform'
import { num } from './counts'

export const platform: typeof en = {
  title: 'Integrações de plataformas',
  intro:
    'O que preenche as candidaturas em cada site de vagas. As atualizações se instalam sozinhas, sem reiniciar o Quillon.',
  loading: 'Carregando as integrações de plataformas…',
  loadFailed: (error) => `Não foi possível ler as integrações de plataformas: ${error}`,
  checkFailed: (error) => `Não foi possível verificar atualizações: ${error}`,
  installFailed: (name, error) => `Não foi possível instalar ${name}: ${error}`,
  retryFailed: (name, error) => `${name} ainda não funciona: ${error}`,
  updateAllFailed: (error) => `Não foi possível instalar as atualizações: ${error}`,
  autoUpdateFailed: (error) => `Não foi possível salvar a opção de atualização automática: ${error}`,
  betaFailed: (error) => `Não foi possível salvar a opção de versões beta: ${error}`,
  resetFailed: (error) => `Não foi possível redefinir os dados de atualização: ${error}`,
  lastChecked: (when) => `Verificado em ${when}`,
  neverChecked: 'Ainda não verificado',
  autoUpdate: 'Atualizar automaticamente',
  autoUpdateHint:
    'As versões novas se instalam entre uma candidatura e outra. Acesso a outro site sempre pede sua permissão.',
  beta: 'Experimentar versões beta',
  betaHint: 'O modo automático nunca envia com uma versão beta: essas você revisa e envia.',
  checkNow: 'Verificar agora',
  checking: 'Verificando…',
  updateAll: (n) => (n === 1 ? 'Instalar 1 atualização' : `Instalar ${num(n)} atualizações`),
  update: 'Atualizar',
  updating: 'Instalando…',
  review: 'Revisar',
  retryUpdate: 'Tentar de novo',
  of: (name) => `: ${name}`,
  resetData: 'Redefinir dados de atualização',
  noIntegrations: 'Esta versão não tem integrações de plataformas.',
  betaBadge: 'Beta',
  signIn: 'Entrar',
  unconfirmed: 'Não deu para confirmar agora a lista mais recente de plataformas. O Quillon tenta de novo sozinho.',
  installed: 'Instalada',
  included: (version) => `${version} (vem com o Quillon)`,
  available: 'Disponível',
  channelLabel: 'Canal',
  sites: 'Sites',
  whatsNew: 'Novidades',
  betaBlocked: 'As versões beta estão desativadas, então esta fica pausada até que uma versão estável seja instalada.',
  notices: {
    reset_needed:
      'As atualizações de plataformas estão pausadas: o Quillon não conseguiu ler seus dados de atualização. As versões incluídas continuam funcionando.',
    trust:
      'O preenchimento está pausado em todas as plataformas: o Quillon não conseguiu salvar seus dados de segurança de atualização. Veja se há espaço livre no disco e verifique de novo.',
    clock:
      'O relógio do seu computador está atrasado, então as plataformas atualizadas ficam pausadas até ele estar certo. As versões incluídas continuam funcionando.',
    offline:
      'Faz um tempo que as atualizações de plataformas não podem ser confirmadas. As versões incluídas continuam funcionando; as atualizadas voltam após a próxima verificação.',
    check_failed: 'Não foi possível verificar atualizações de plataformas. O Quillon tenta de novo sozinho.',
    not_configured:
      'As atualizações de plataformas não estão configuradas nesta versão de desenvolvimento. As versões incluídas funcionam.',
  },
  recipes: {
    downloading: 'Baixando as integrações que preenchem os formulários. As candidaturas nesses sites começam quando elas chegarem.',
    sign_in:
      'Entre para baixar as integrações que preenchem os formulários. As candidaturas nesses sites começam quando elas chegarem.',
    unavailable:
      'Não foi possível baixar as integrações que preenchem os formulários. Verifique sua conexão: o Quillon tenta de novo sozinho.',
  },
  freshness: {
    pending: 'O servidor de atualizações ainda está publicando a lista mais recente.',
    unreachable: 'O Quillon não conseguiu falar com o servidor de atualizações.',
    stale: 'O servidor de atualizações mandou uma confirmação mais antiga do que a que o Quillon já tem.',
    clock: 'O relógio do seu computador parece estar atrasado.',
    rejected:
      'A confirmação do servidor de atualizações não passou na checagem de segurança do Quillon e foi ignorada.',
    other: 'Algo deu errado ao confirmá-la.',
  },
  status: {
    bundled: 'Atualizada',
    current: 'Atualizada',
    available: 'Atualização disponível',
    needsApproval: 'Pede acesso a sites',
    downloading: 'Instalando…',
    waiting: 'Será instalada após as candidaturas em andamento',
    appUpdateRequired: 'Precisa de um Quillon mais novo',
    revoked: 'Retirada',
    notDownloaded: 'Ainda não baixada',
    signInToDownload: 'Entre para baixar',
    error: {
      '': 'Não está funcionando agora',
      expired: 'Pausada até a próxima verificação',
      beta_blocked: 'Beta pausada',
      policy_changed: 'Pausada até uma nova versão',
      update_failed: 'Não foi possível atualizar',
      not_downloaded: 'Ainda não baixada',
      sign_in: 'Entre para baixar',
    },
  },
  channel: { stable: 'Estável', beta: 'Beta' },
  approval: {
    sites: (sites) => `Esta versão pede para preencher candidaturas em ${sites} (e nos subdomínios).`,
    added: (sites) => `Novo: acesso a ${sites}.`,
    removed: (sites) => `Ela não precisa mais de ${sites}.`,
    sameSites: 'São os sites que ela já preenche; o que ela faz neles mudou.',
    autoSubmit:
      'Ela também pode enviar candidaturas automaticamente, no modo automático, se você tiver ativado esse modo.',
    noCredentials: 'Ela não pode ler suas senhas nem acessar outros sites.',
    allow: 'Permitir e instalar',
    allowing: 'Instalando…',
  },
}
