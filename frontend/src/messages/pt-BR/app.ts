import type { app as en } from '../en/app'

export const app: typeof en = {
  steps: {
    linkedin: { label: 'LinkedIn', hint: 'Importe seu perfil' },
    resume: { label: 'Currículo', hint: 'Acrescente os detalhes' },
    about: { label: 'Sobre você', hint: 'O que você procura' },
    review: { label: 'Revisão', hint: 'Confira cada informação' },
    answers: { label: 'Respostas', hint: 'Perguntas comuns' },
    automation: { label: 'Automação', hint: 'O que o app faz sozinho' },
  },
  skipped: 'Pulado',
  couldntOpenProfile: 'Não foi possível abrir seu perfil',
  couldntOpenHint:
    'Se continuar falhando, confira se o Quillon pode gravar na pasta de dados; depois feche-o e abra de novo.',
  draftRefused:
    'O que você digita não está sendo salvo: não foi possível gravar neste computador. Confira se o disco não está cheio. Até lá, o texto se perde quando a janela fecha.',
  closing: {
    sending: {
      title: 'Uma candidatura está sendo enviada',
      text: 'Se você fechar o Quillon agora, ela para antes do envio, ou ninguém fica sabendo se chegou.',
    },
    unsaved: {
      title: 'Algo que você digitou não foi salvo',
      text: 'Não foi possível salvar. Confira se o disco deste computador não está cheio e tente de novo. Se fechar o Quillon agora, o texto se perde.',
    },
    stay: 'Manter aberto',
    close: 'Fechar mesmo assim',
  },
  privacy: 'Seu perfil fica neste computador e na sua conta.',
  privacyHere: 'Seu perfil fica neste computador.',
}
