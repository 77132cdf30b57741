import type { apply as en } from '../en/apply'
import { applicationCount, num, plural } from './counts'

export const apply: typeof en = {
  resumeChoice: {
    title: 'Escolha um currículo',
    body: 'Esta vaga ainda não tem um currículo pronto. Adapte um para ela ou use o currículo padrão, feito do seu perfil sem mudanças da IA.',
    waiting:
      'O currículo ainda está sendo preparado. Espere terminar e verifique de novo. Sua candidatura não foi enviada.',
    safe: 'Em seguida fazemos uma simulação. Nada é enviado até você revisar o resultado e confirmar o envio à parte.',
    default: 'Usar o currículo padrão',
    tailor: 'Adaptar para esta vaga',
    check: 'Verificar de novo',
    open: 'Escolher um currículo e simular',
  },
  run: {
    submit: 'Envio',
    dryRun: 'Simulação',
    took: (time) => `levou ${time}`,
    outcome: {
      notStarted: 'Não começou',
      stopped: 'Parada',
      overCap: 'Acima do limite de hoje',
      blocked: 'Bloqueada, não enviada',
      maybeSent: 'Pode ter sido enviada',
      failed: 'Falhou',
      closed: 'Vaga encerrada',
      sent: 'Enviada',
      notSent: 'Não enviada',
      filledNotSent: 'Preenchida, não enviada',
    },
    summary: {
      stoppedBefore: 'Você parou o lote antes de esta começar. Nada foi preenchido nem enviado.',
      stoppedSending: 'Você parou o lote com esta em andamento. O envio não foi confirmado.',
      stoppedUnsent: 'Esta foi parada antes do envio. A empresa não recebeu nada.',
      stoppedFilling: 'Você parou o lote enquanto este formulário era preenchido.',
      overCap: (cap) =>
        `Não enviada: o limite de hoje${cap && ` (${cap})`} foi atingido. Ela continua na fila para amanhã.`,
      needsReview: (which) =>
        `Não enviada: há campos que precisam da sua revisão${which && ` (${which})`}. Faça uma simulação, confira e envie.`,
      noDryRun:
        'Não enviada: falta uma simulação bem-sucedida do currículo adaptado atual nos últimos 7 dias. Faça uma simulação e revise o resultado antes.',
      outdated:
        'Não enviada: seu perfil mudou desde que os documentos e as respostas foram escritos. A próxima simulação os refaz; revise o resultado e envie.',
      sentBefore:
        'Não enviada: talvez já tenha sido enviada. Confira seu e-mail ou o portal da empresa e use “Devolver à fila mesmo assim” nos detalhes.',
      tailorMissing: 'Não enviada: falta o currículo adaptado. Adapte de novo e faça uma simulação antes.',
      noAutofill:
        'Não preenchida: o app não consegue preencher o formulário deste site. Candidate-se no site da empresa pela aba “Candidate-se você” e marque como feita.',
      unconfirmed:
        'O botão de envio foi clicado, mas não veio confirmação. Confira seu e-mail ou o portal da empresa antes de tentar de novo.',
      gupySignIn: 'Não preenchida: o navegador do app não está conectado à Gupy. Entre uma vez e faça a simulação de novo.',
      solidesSignIn:
        'Não preenchida: o navegador do app não está conectado à Sólides. Entre uma vez e faça a simulação de novo.',
      needsYou:
        'Não enviada: esta candidatura tem uma etapa que só você pode fazer, como uma prova ou um vídeo. Termine no site.',
      needsAccount:
        'Ainda não preenchida: o site exige antes uma conta lá. O envio cria a conta e depois preenche o formulário para você conferir. Nada é enviado antes disso.',
      loginWall:
        'Não enviada: o site pede login antes do formulário. Abra a vaga, entre ou crie a conta e rode de novo.',
      captcha: 'Não enviada: o site mostra um captcha antes do formulário. Abra a vaga e envie você.',
      captchaInForm: 'Não enviada: o formulário tem um captcha que só você pode resolver. Abra a vaga e envie você.',
      closed: 'Esta vaga foi encerrada ou removida, então saiu da sua lista.',
      noForm:
        'Não enviada: nenhum formulário de candidatura foi encontrado na página. Tente de novo ou abra a vaga e candidate-se você.',
      siteChanged:
        'Não enviada: este site está diferente hoje, e o app não encontra mais o caminho. Abra a vaga e candidate-se você; seus documentos e respostas estão lá.',
      noPage: 'Não enviada: a página da empresa não abriu. Confira sua conexão e tente de novo.',
      unfilled:
        'Não enviada: uma pergunta obrigatória está sem resposta, ou tem uma da IA que você não salvou. Salve as respostas e simule de novo.',
      filled: (n) => plural(n, { one: '{n} campo preenchido', other: '{n} campos preenchidos' }),
      toCheck: (n) => `${num(n)} para conferir`,
      requiredNotFilled: (n) =>
        plural(n, { one: '{n} campo obrigatório vazio', other: '{n} campos obrigatórios vazios' }),
    },
    reason: {
      login_wall: 'o site pede login antes',
      captcha: 'o site mostra um captcha antes do formulário',
      needs_you: 'há uma etapa que só você pode fazer',
      no_form: 'nenhum formulário de candidatura foi encontrado na página',
      no_page: 'a página da empresa não abriu',
      unfilled: 'uma pergunta obrigatória está sem resposta salva',
      needs_review: 'algumas respostas esperam seu OK',
    },
    unconfirmedTitle: 'Pode ter sido enviada — confira seu e-mail ou o portal da empresa antes de tentar de novo.',
    unconfirmedBody: (error) =>
      `O botão de envio foi clicado, mas não veio confirmação${
        error && ` (${error})`
      }. A vaga fica fora da fila até você conferir.`,
    fromApp: (error) => `Do app: “${error}”`,
    dryRunAgain: 'Simular de novo',
    signIn: {
      gupy: {
        hint: 'A Gupy abre no navegador do app. Entre lá com seu login; uma conta da Gupy vale para todas as empresas da Gupy.',
        open: 'Entrar na Gupy',
        opened:
          'A Gupy abriu no navegador do app. Entre lá (pode deixar a janela aberta), depois volte e clique em Simular de novo.',
        again: 'Abrir o login da Gupy de novo',
        failed: (error) => `Não foi possível abrir o login da Gupy: ${error}`,
      },
      solides: {
        hint: 'A Sólides abre no navegador do app. Entre lá com seu login; uma conta da Sólides vale para todas as empresas da Sólides.',
        open: 'Entrar na Sólides',
        opened:
          'A Sólides abriu no navegador do app. Entre lá (pode deixar a janela aberta), depois volte e clique em Simular de novo.',
        again: 'Abrir o login da Sólides de novo',
        failed: (error) => `Não foi possível abrir o login da Sólides: ${error}`,
      },
    },
    updatedFiller: (name, version) => `Preenchido com o preenchedor atualizado da ${name} (v${version})`,
    updateNeedsApproval: (name) =>
      `Uma atualização do preenchedor da ${name} precisa da sua aprovação: Configurações → App → Integrações de plataformas.`,
    confirmation: 'Confirmação:',
    requiredNotFilled: 'Obrigatório e não preenchido',
    checkThese: 'Confira estas',
    optionalAsk: 'Opcional: responda uma vez, se quiser que seja preenchida',
    reviewSent: 'As linhas destacadas foram escritas pela IA. Vale reler, caso a empresa pergunte sobre elas.',
    reviewUnsent: 'As linhas destacadas foram escritas pela IA ou pedem uma segunda olhada antes do envio.',
    fieldsCaption: 'Campos preenchidos no formulário',
    colField: 'Campo',
    colValue: 'Valor',
    colSource: 'Origem',
    required: '(obrigatório)',
    check: 'Conferir',
    leftBlank: 'Em branco',
    unknownSource: 'Desconhecida',
    openScreenshot: 'Abrir captura de tela',
    theScreenshot: 'a captura de tela',
    screenshotWhen: (sent) => `Como o formulário estava ${sent ? 'quando foi enviado' : 'antes do envio'}`,
  },
  submit: {
    title: (n) => `Enviar ${applicationCount(n)}?`,
    forReal: (n) =>
      plural(n, {
        one: 'Ela vai para a empresa, e não há como voltar atrás.',
        other: 'Elas vão para as empresas, e não há como voltar atrás.',
      }),
    listLabel: 'Candidaturas que serão enviadas',
    dryRunOk: 'Simulação OK',
    warn: {
      requiredTag: 'Simulação necessária',
      requiredText: 'Vai ser recusada: falta uma simulação bem-sucedida do currículo adaptado atual nos últimos 7 dias.',
      accountTag: 'Precisa de conta',
      accountText:
        'Ainda não será enviada: o app cria a conta que o site exige e preenche o formulário para você conferir.',
      issuesTag: 'A simulação teve problemas',
      issuesText: (when) =>
        `A última simulação teve um erro ou um campo obrigatório vazio. O envio repete a simulação boa anterior${
          when && ` (${when})`
        }; confira antes o último resultado.`,
      sendFailedTag: 'O último envio falhou',
      sendFailedText: 'A última tentativa de envio falhou. Veja o histórico antes de enviar de novo.',
    },
    against: (notes) => `Não é mais o que você quer: ${notes}. Enviar mesmo assim?`,
    checkFirst: (flagged, all) =>
      flagged < all
        ? `Confira antes ${num(flagged)} destas ${num(all)}.`
        : all === 1
          ? 'Confira esta antes.'
          : `Confira antes todas as ${num(all)}.`,
    refused: (n) => `${num(n)} ${n === 1 ? 'será recusada' : 'serão recusadas'} sem uma simulação nova.`,
    hadProblems: 'As últimas simulações tiveram problemas.',
    cancelAndRedo: (flagged) =>
      `Cancele e ${flagged === 1 ? 'simule-a' : 'simule-as'} de novo, a não ser que tenha certeza.`,
    after: (sent, cap) => `Depois disto: ${num(sent)} de ${num(cap)} enviadas hoje.`,
    send: (n) => `Enviar ${applicationCount(n)}`,
  },
}
