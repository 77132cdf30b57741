import type { linkedin as en } from '../en/linkedin'

export const linkedin: typeof en = {
  assist: {
    save: 'Salvar',
    send: 'Enviar',
    phase: {
      launching: 'Abrindo a janela do LinkedIn…',
      waitingForLogin: 'Entre no LinkedIn na janela que se abriu. O Quillon nunca vê sua senha.',
      openingProfile: 'Abrindo o perfil do recrutador na janela do LinkedIn…',
      openingEdit: 'Abrindo a caixa de edição na janela do LinkedIn…',
      needsOpen:
        'Na janela do LinkedIn, clique no botão Conectar destacado (pode estar em Mais) e depois em “Adicionar nota”. O Quillon cola sua nota ali.',
      needsOpenBare: 'Na janela do LinkedIn, clique no botão Conectar destacado (pode estar em Mais).',
      needsOpenMessage:
        'Na janela do LinkedIn, clique no botão Mensagem destacado. O Quillon digita sua mensagem na conversa.',
      waitingBare: 'Esperando você clicar em “Enviar sem nota” na janela do LinkedIn.',
      fallback: (button, copied) =>
        `O Quillon não encontrou a caixa nessa página.${copied ? ' O texto está na área de transferência:' : ''} cole-o na janela do LinkedIn, clique você em ${button} e depois marque aqui.`,
      waiting: (button) => `Preenchido. Esperando você clicar em ${button} na janela do LinkedIn.`,
      waitingSave:
        'Preenchido. Salvando em instantes. Para mudar o texto antes, edite-o na janela do LinkedIn e clique você em Salvar.',
      saving: 'Cliquei em Salvar. Esperando o LinkedIn confirmar…',
      applied: 'Salvo por você no LinkedIn. Marcado como feito.',
      appliedByApp: 'Salvo no LinkedIn. Marcado como feito.',
      sent: 'Enviada por você no LinkedIn. Marcada como enviada.',
      dismissedOutreach: 'A caixa da nota foi fechada sem Enviar. Pule este recrutador ou tente de novo.',
      dismissed:
        'A caixa foi fechada sem Salvar (ou o Quillon não conseguiu saber). Se você salvou, marque como feito.',
      blocked: 'O LinkedIn mostrou um aviso, então o Quillon parou.',
      already: 'O LinkedIn já mostra um convite pendente para essa pessoa.',
      timedOut: 'Nada aconteceu por 15 minutos, então o Quillon parou de esperar. Nada foi registrado.',
      windowClosed: 'A janela do LinkedIn foi fechada. Nada foi registrado.',
      stopped: 'Parado. Nada foi registrado.',
      error: (error) => `Não foi possível fazer: ${error}`,
    },
  },
}
