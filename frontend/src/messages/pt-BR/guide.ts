import type { guide as en } from '../en/guide'
import { num } from './counts'

export const guide: typeof en = {
  title: 'Sua primeira busca de vagas',
  subtitle: 'Nove capítulos curtos. Saia e continue quando quiser.',
  cvHelp: 'Como adaptar este currículo',

  welcome: 'Seu perfil está pronto. Vamos colocá-lo para trabalhar.',
  welcomeBody:
    'Encontre vagas que combinam com você, faça um currículo para cada uma e mantenha suas candidaturas em ordem. Comece com um tour rápido e depois veja os capítulos que quiser.',
  start: 'Ver como funciona',
  searchNow: 'Buscar vagas',
  later: 'Agora não',

  progress: (explored, total) => `${num(explored)} de ${num(total)} capítulos vistos`,
  complete: 'Você já conhece tudo! Repita qualquer capítulo quando precisar.',
  continue: 'Continuar o guia',
  explore: 'Explorar os capítulos',
  replay: 'Repetir',
  learn: 'Ver como',
  learned: 'Concluído',
  hide: 'Esconder a lista',
  restore: 'Abrir o guia de primeiros passos',

  step: (current, total) => `Passo ${num(current)} de ${num(total)}`,
  chapterProgress: (number, count, title) => `Capítulo ${num(number)} de ${num(count)} · ${title}`,
  next: 'Próximo',
  back: 'Voltar',
  nextChapter: 'Próximo capítulo',
  finish: 'Concluir o guia',
  pause: 'Continuar depois',
  skip: 'Pular capítulo',

  startSearch: 'Clique em “Buscar vagas agora” para começar sua primeira busca.',
  searching:
    'Buscando vagas… A busca continua em segundo plano: pode seguir para o próximo capítulo.',
  jobsReady: 'Já há vagas. Continue para conhecê-las; não é preciso buscar de novo.',
  searchEmpty:
    'A busca terminou, mas ainda não há vagas. Revise suas fontes e preferências, tente de novo no botão destacado ou pule e adicione uma vaga.',
  searchStopped: 'A busca parou antes de terminar. Comece de novo ou pule este capítulo.',
  startTailor: 'Clique em “Adaptar currículo” para fazer um currículo para esta vaga.',
  tailoring:
    'Fazendo seu currículo adaptado… Isso pode levar um minuto ou mais. Quando o documento estiver pronto, você pode clicar em Próximo.',
  cvReady: 'Seu currículo adaptado está pronto. Continue para revisá-lo; não é preciso fazer de novo.',
  tailorStopped: 'O currículo não foi concluído. Tente de novo ou pule este capítulo.',

  noJob:
    'Encontre ou adicione uma vaga primeiro e volte a este capítulo. O guia não cria vagas de exemplo.',
  jobsPending:
    'As vagas ainda estão sendo buscadas em segundo plano. Abra o guia de novo quando o aviso disser que a busca terminou ou siga adiante: depois você continua daqui.',
  unavailable:
    'Esta tela ainda não abriu. Tente de novo quando ela terminar de carregar: você continua de onde parou.',
  blocked: 'Termine o que está fazendo e salve suas alterações antes de começar o guia.',
  paused: 'Guia em pausa. Continue pelo painel quando quiser.',
  end: 'Você chegou ao fim do guia. Escolha no painel o que fazer agora ou repita qualquer capítulo quando precisar.',
  storage: 'O progresso não pode ser salvo neste computador. Você ainda pode explorar o guia agora.',

  discovery: {
    label: 'Andamento da busca de vagas',
    running: 'Buscando vagas em segundo plano. Você pode continuar no guia.',
    runningCount: (listed) => `Buscando vagas em segundo plano · ${num(listed)} listadas`,
    ready: 'A busca terminou: já há vagas para você. Continue o guia quando quiser.',
    empty: 'A busca terminou sem vagas. Revise suas fontes e preferências ou adicione uma vaga.',
    failed: 'A busca em segundo plano parou ou falhou. Veja o erro no painel e tente de novo.',
    resume: 'Continuar o guia',
  },

  chapters: {
    basics: {
      title: 'Seu ponto de partida',
      description: 'Saiba por onde começar e o que vem depois.',
      steps: [
        ['Seu painel', 'Ele conta o que aconteceu e o que vem agora. Você sempre pode começar por aqui.'],
        [
          'Buscar vagas agora',
          'Um clique busca em todos os seus sites de vagas. As novas recebem uma nota, e as melhores, um currículo adaptado.',
        ],
        [
          'Seu dia em resumo',
          'Quantas vagas esperam sua revisão, quantas candidaturas saíram hoje e o que aconteceu com as anteriores.',
        ],
        ['Cada coisa em seu lugar', 'Todas as partes ficam aqui. Um número mostra que algo espera por você.'],
      ],
    },
    search: {
      title: 'Encontre vagas que combinam',
      description: 'Escolha as fontes e entenda as configurações da busca.',
      steps: [
        [
          'Onde o Quillon procura',
          'Seus sites de vagas e buscas. Foram escolhidos pelo seu perfil: desligue o que não quiser ou adicione empresas de que você gosta.',
        ],
        [
          'O que você procura',
          'Senioridade e localizações decidem quais vagas ficam. Elas são do seu perfil e valem em todo o app.',
        ],
        ['Quanto cada busca faz', 'Estes limites mantêm a busca rápida. Por enquanto, pode deixar como estão.'],
        ['Sua primeira busca', 'Ela lê todos os seus sites de vagas e leva um ou dois minutos.'],
      ],
    },
    manual: {
      title: 'Traga sua própria vaga',
      description: 'Use uma vaga que você encontrou em qualquer lugar.',
      steps: [
        ['Todas as suas vagas', 'O que suas buscas encontram aparece aqui, começando pelas melhores.'],
        [
          'Adicionar uma vaga',
          'Encontrou uma vaga em outro lugar? Cole aqui. Ela recebe nota e um currículo adaptado como as outras.',
        ],
        [
          'Uma lista para todas',
          'Uma vaga que você adicionou tem a marca “Adicionada por você”. Abra-a para ver a nota, o currículo e suas respostas para o formulário.',
        ],
      ],
    },
    matches: {
      title: 'Entenda suas vagas',
      description: 'Leia as notas, os motivos e os pontos de atenção, não só um número.',
      steps: [
        ['Filtre a lista', 'Pesquise, peça uma nota maior ou veja o que foi descartado e por quê.'],
        [
          'Uma vaga por inteiro',
          'A nota diz o quanto a vaga combina com seu perfil, de 0 a 100. Não é a chance de ser contratado.',
        ],
        [
          'Os motivos por trás da nota',
          'O que fala a favor da vaga e o que pesa contra, e depois o anúncio. “Pular…” a deixa de lado quando não é para você.',
        ],
      ],
    },
    cv: {
      title: 'Crie seu currículo adaptado',
      description: 'De uma vaga específica a documentos revisados e prontos para usar.',
      steps: [
        [
          'Um currículo para esta vaga',
          'Cada vaga ganha um currículo próprio. Ele escolhe e ordena o que está no seu perfil e nunca inventa nada.',
        ],
        ['Faça o seu', 'Um clique escreve o currículo e uma carta de apresentação para esta vaga.'],
        [
          'Leia antes de usar',
          'O currículo como a empresa vai vê-lo, com as palavras-chave da vaga marcadas. Abra o PDF ou o arquivo do Word para ver de perto.',
        ],
        ['A carta também está aqui', 'Algo não está certo? Corrija seu perfil e escolha “Adaptar de novo”.'],
      ],
    },
    apply: {
      title: 'Revise e candidate-se com segurança',
      description: 'Entenda a fila, as simulações e as candidaturas feitas por você.',
      steps: [
        ['A última parada antes do envio', 'As melhores vagas esperam aqui com seus currículos até você conferir.'],
        [
          'Simule primeiro',
          'A simulação preenche o formulário da empresa e para antes do fim, para você conferir cada resposta. Nada é enviado até você escolher “Enviar selecionadas…” e confirmar.',
        ],
        [
          'Quem envia as candidaturas',
          'Você, ou o modo automático, que se candidata às melhores vagas dentro dos seus limites. Antes ele pede seu consentimento, e um clique o pausa.',
        ],
        [
          'Alguns formulários precisam de você',
          'Onde o app não consegue preencher o formulário, a aba “Candidatura manual” da vaga tem seus arquivos e respostas prontos para copiar.',
        ],
      ],
    },
    track: {
      title: 'Acompanhe o que acontece depois',
      description: 'Mantenha candidaturas, entrevistas e resultados em um só lugar.',
      steps: [
        ['Todas as suas candidaturas', 'Cada candidatura aparece aqui, não importa quem a enviou.'],
        [
          'Mantenha em dia',
          'Uma resposta, uma entrevista, uma proposta? “Atualizar” guarda a situação, suas notas e as etapas.',
        ],
        ['Nada passa despercebido', 'Suas próximas entrevistas também aparecem no painel.'],
      ],
    },
    improve: {
      title: 'Melhore os próximos resultados',
      description: 'Melhore seu perfil, suas respostas salvas e suas realizações.',
      steps: [
        ['Tudo começa aqui', 'Buscas, notas e currículos vêm do seu perfil. Ele é salvo enquanto você digita.'],
        [
          'O que os formulários perguntam',
          'Os formulários perguntam sempre as mesmas coisas. O que você responde aqui é preenchido.',
        ],
        [
          'Realizações com números',
          'Uma entrevista curta transforma seu trabalho em realizações com números reais. A adaptação escolhe as que servem para a vaga.',
        ],
      ],
    },
    linkedin: {
      title: 'Conheça seu assistente do LinkedIn',
      description: 'Descubra sugestões, recrutadores e mensagens.',
      steps: [
        [
          'Um perfil do LinkedIn mais forte',
          'Sugestões a partir dos mesmos fatos do seu currículo. Você escolhe quais fazer.',
        ],
        [
          'Escreva para recrutadores',
          'O Quillon escreve uma nota curta para cada recrutador. Você lê e clica em Enviar.',
        ],
        ['Sua janela do LinkedIn', 'Quem faz o login é você. O Quillon nunca vê nem guarda sua senha.'],
      ],
    },
  },
}
