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
      leftToFinish: 'Enviada, falta um passo seu',
      notSent: 'Não enviada',
      filledNotSent: 'Preenchida, não enviada',
    },
    summary: {
      stoppedBefore: 'Você parou o lote antes de esta começar. Nada foi preenchido nem enviado.',
      stoppedSending: 'Você parou o lote com esta em andamento. O envio não foi confirmado.',
      stoppedFilling: 'Você parou o lote enquanto este formulário era preenchido.',
      filled: (n) => plural(n, { one: '{n} campo preenchido', other: '{n} campos preenchidos' }),
      toCheck: (n) => `${num(n)} para conferir`,
      requiredNotFilled: (n) =>
        plural(n, { one: '{n} campo obrigatório vazio', other: '{n} campos obrigatórios vazios' }),
    },
    siteSaid: (words) => `O site disse: “${words}”`,
    stoppedAt: (words) => `Parou aqui: ${words}.`,
    why: {
      cancelled: 'Você parou esta.',
      stopped: 'Esta foi parada antes do envio. A empresa não recebeu nada.',
      outdated: 'Não enviada: seu perfil mudou desde que os documentos e as respostas foram escritos. A próxima simulação os refaz; revise o resultado e envie.',
      cap: 'Não enviada: o limite de hoje foi atingido. Ela continua na fila para amanhã.',
      no_dry_run: 'Não enviada: falta uma simulação bem-sucedida do currículo adaptado atual nos últimos 7 dias. Faça uma simulação e revise o resultado antes.',
      sent_before: 'Não enviada: talvez já tenha sido enviada. Confira seu e-mail ou o portal da empresa e use “Devolver à fila mesmo assim” nos detalhes.',
      tailor_missing: 'Não enviada: falta o currículo adaptado. Adapte de novo e faça uma simulação antes.',
      no_autofill: 'Não preenchida: o app não consegue preencher o formulário deste site. Candidate-se no site da empresa, com a ajuda da aba “Candidatura manual”, e marque como feita.',
      gupy_signin: 'Não preenchida: o navegador do app não está conectado à Gupy. Entre uma vez e faça a simulação de novo.',
      solides_signin: 'Não preenchida: o navegador do app não está conectado à Sólides. Entre uma vez e faça a simulação de novo.',
      login_wall: 'Não enviada: o site pede login antes do formulário. Abra a vaga, entre ou crie a conta e tente de novo.',
      captcha: 'Não enviada: o site não deixa o app chegar ao formulário, em geral por um captcha. Abra a vaga e envie por lá.',
      closed: 'Esta vaga foi encerrada ou removida, então saiu da sua lista.',
      no_page: 'Não enviada: a página da empresa não abriu, ou não terminou de carregar. O site pode estar com defeito, ou a sua conexão. Tente de novo mais tarde.',
      no_form: 'Não enviada: nenhum formulário de candidatura foi encontrado na página. Tente de novo ou abra a vaga e candidate-se por lá.',
      site_changed: 'Não enviada: este site está diferente hoje, e o app não encontra mais o caminho. Abra a vaga e candidate-se por lá; seus documentos e respostas estão lá.',
      needs_account: 'Ainda não preenchida: o site exige antes uma conta lá. O envio cria a conta e depois preenche o formulário para você conferir. Nada é enviado antes disso.',
      verify_email: 'Não preenchida: o site da empresa mandou um e-mail para confirmar sua conta. Abra o link e tente de novo.',
      account_exists: 'Não preenchida: você já tem uma conta no site desta empresa, com uma senha que o app não tem. Candidate-se direto no site.',
      sign_in_failed: 'Não preenchida: a senha salva para o site desta empresa não funciona mais. Entre lá no navegador do app e tente de novo.',
      keyring: 'Não preenchida: o app guarda suas senhas dos sites das empresas no chaveiro deste computador, e ele continuou bloqueado. Tente de novo e digite a senha do chaveiro quando ela for pedida: em geral, é a mesma do computador.',
      needs_you: 'Não enviada: esta candidatura tem uma etapa que só você pode fazer, como uma prova, um vídeo ou uma confirmação. Termine no site.',
      requirements: 'Não enviada: esta vaga é só para quem atende a certas condições, como ter uma deficiência ou carteira de motorista. Se for o seu caso, confirme no site e candidate-se por lá.',
      refused: 'O site recusou. Alguns guardam a candidatura mesmo assim: confira seu e-mail antes de enviar de novo.',
      session_over: 'Não enviada: o site encerrou a sessão antes da última etapa, e a empresa não recebeu a candidatura. Tente de novo.',
      code: 'Não enviada: o site primeiro envia um código ao seu e-mail. Envie enquanto estiver aqui e digite o código.',
      captcha_in_form: 'Não enviada: o formulário tem um captcha que só você pode resolver. Abra a vaga e envie por lá.',
      other_employer: 'Não enviada: este formulário pode ser de outra empresa, e não da vaga. Simule de novo para ver de quem é, ou candidate-se direto no site da empresa.',
      busy: 'A IA estava ocupada demais para responder às perguntas do formulário. Simule de novo daqui a alguns minutos.',
      unfilled: 'Não enviada: uma pergunta obrigatória está sem resposta, ou tem uma da IA que você não salvou. Salve as respostas e continue.',
      needs_review: 'Não enviada: algumas respostas precisam do seu OK. Confira-as e continue.',
      not_sent: 'Não enviada: o site não aceitou o formulário, e a empresa não recebeu nada. Confira as respostas marcadas e tente de novo, ou termine no site.',
      other_answer: 'Não enviada: a página ia enviar uma resposta diferente da que você revisou, e o app impediu. Simule de novo ou candidate-se direto no site.',
      left_to_finish: 'Enviada, mas só vale depois que você fizer o que o site pede. Faça isso e marque a vaga como feita.',
      unconfirmed: 'O botão de envio foi clicado, mas não veio confirmação. Confira seu e-mail ou o portal da empresa antes de tentar de novo.',
      browser_closed: 'Não enviada: o navegador em que o app preenchia o formulário foi fechado. Tente de novo e deixe-o aberto até terminar.',
      failed: 'O app não conseguiu concluir este formulário. Tente de novo; se não adiantar, candidate-se direto no site.',
    },
    unconfirmedTitle: 'Pode ter sido enviada — confira seu e-mail ou o portal da empresa antes de tentar de novo.',
    unconfirmedBody:
      'O botão de envio foi clicado, mas não veio confirmação. A vaga fica fora da fila até você conferir.',
    details: 'Detalhes técnicos',
    dryRunAgain: 'Simular de novo',
    goOn: 'Continuar o envio',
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
    updatedFiller: (name, version) => `Preenchido com a integração atualizada da ${name} (v${version})`,
    updateNeedsApproval: (name) =>
      `Uma atualização da integração da ${name} precisa da sua aprovação: Configurações → App → Integrações de plataformas.`,
    confirmation: 'Confirmação:',
    requiredNotFilled: 'Obrigatório e não preenchido',
    checkThese: 'Confira estas',
    optionalAsk: 'Opcional: responda, se quiser que seja preenchida',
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
    prepareTitle: (n) => `Preparar ${applicationCount(n)}?`,
    prepare: (n) => `Preparar ${applicationCount(n)}`,
    listLabel: 'Candidaturas selecionadas',
    dryRunOk: 'Simulação OK',
    warn: {
      requiredTag: 'Simulação necessária',
      requiredText: 'Vai ser recusada: falta uma simulação bem-sucedida do currículo adaptado atual nos últimos 7 dias.',
      accountTag: 'Precisa de conta',
      accountText:
        'Nada é enviado ainda: o app cria a conta que o site exige e preenche o formulário para você conferir.',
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
