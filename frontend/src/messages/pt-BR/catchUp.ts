import type { catchUp as en } from '../en/catchUp'

export const catchUp: typeof en = {
  title: (name) => (name ? `Que bom ter você de volta, ${name}` : 'Que bom ter você de volta'),
  liItem: 'LinkedIn neste computador',
  liSignIn: 'Entrar no LinkedIn',
  liOpening: 'Abrindo o LinkedIn…',
  liWaiting: 'Entre pela janela do LinkedIn…',
  liReading: 'Lendo seu perfil…',
  liDone: (summary) => `Você entrou no LinkedIn.${summary && ` ${summary}`}`,
  liFailed: (error) => `Não foi possível entrar no LinkedIn: ${error}`,
  cvItem: 'Currículo',
  cvUpload: 'Enviar currículo',
  cvChoose: 'Escolha seu currículo na janela de arquivos.',
  cvReading: 'Lendo seu currículo…',
  cvDone: (summary) => `Currículo importado.${summary && ` ${summary}`}`,
  cvFailed: (error) => `Não foi possível importar esse arquivo: ${error}`,
  skip: 'Pular por enquanto',
}
