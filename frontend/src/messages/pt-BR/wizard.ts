import type { wizard as en } from '../en/wizard'

export const wizard: typeof en = {
  intro: {
    eyebrow: 'Boas-vindas ao Quillon',
    title: 'Encontre vagas que combinam com você e se candidate com menos esforço',
    lede: 'O Quillon aprende sua experiência uma vez. Depois encontra vagas que combinam, adapta seu currículo para cada uma e preenche a candidatura. Você decide o que é enviado.',
    phasesLabel: 'Como funciona',
    phases: [
      {
        title: 'Preparar',
        text: 'Seu perfil, do LinkedIn e do seu currículo. É esta configuração inicial; ela salva enquanto você avança.',
      },
      {
        title: 'Revisar',
        text: 'O app encontra vagas e dá nota, adapta um currículo e preenche cada formulário. Você confere.',
      },
      { title: 'Enviar', text: 'Você envia, ou o modo automático envia as melhores vagas dentro dos seus limites.' },
    ],
    piecesSummary: 'Como as partes se encaixam',
    pieces: [
      {
        name: 'LinkedIn',
        text: 'Lido uma vez para preencher seu histórico. Você mesmo faz o login; nada é publicado.',
      },
      { name: 'Currículo', text: 'Acrescenta os resultados, as ferramentas e os contatos que o LinkedIn não tem.' },
      {
        name: 'Banco de experiências',
        text: 'Suas realizações reais, com números. A adaptação escolhe as mais relevantes e nunca inventa nada.',
      },
      {
        name: 'Sugestões para o LinkedIn',
        text: 'Edições que fortalecem seu perfil no LinkedIn, com os mesmos fatos. Você escolhe quais fazer.',
      },
      {
        name: 'Busca de vagas',
        text: 'Procura seus cargos desejados e dá uma nota para o quanto cada vaga combina com você.',
      },
      {
        name: 'Candidatura',
        text: 'Para cada vaga o app prepara, você revisa e depois você ou o modo automático envia.',
      },
    ],
    open: 'Como o Quillon funciona',
    cardText: 'O que o app faz e como suas partes se encaixam.',
    see: 'Ver a introdução',
  },
}
