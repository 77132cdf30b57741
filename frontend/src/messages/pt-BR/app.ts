import type { app as en } from '../en/app'

export const app: typeof en = {
  steps: {
    linkedin: { label: 'LinkedIn', hint: 'Importe seu perfil' },
    resume: { label: 'Currículo', hint: 'Acrescente os detalhes' },
    about: { label: 'Sobre você', hint: 'O que você procura' },
    review: { label: 'Revisão', hint: 'Confira cada informação' },
    answers: { label: 'Respostas', hint: 'Perguntas comuns' },
    automation: { label: 'Automação', hint: 'Quanto fica com o app' },
  },
  skipped: 'Pulada',
  couldntOpenProfile: 'Não foi possível abrir seu perfil',
  couldntOpenHint:
    'Se continuar falhando, confira se o Quillon pode gravar na pasta de dados; depois feche-o e abra de novo.',
  privacy: 'Seu perfil fica neste computador e na sua conta.',
  privacyHere: 'Seu perfil fica neste computador.',
}
