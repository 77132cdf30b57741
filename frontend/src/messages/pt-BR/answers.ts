import type { answers as en } from '../en/answers'
import { answerCount, num, plural } from './counts'

const questionCount = (n: number) => plural(n, { one: '{n} pergunta', other: '{n} perguntas' })

export const answers: typeof en = {
  usual: {
    'Are you legally authorized to work in this country?': 'Você tem autorização legal para trabalhar neste país?',
    'Will you now or in the future require visa sponsorship?':
      'Você precisa ou vai precisar de patrocínio de visto?',
    'What are your salary expectations?': 'Qual é a sua pretensão salarial?',
    'What is your notice period / earliest start date?': 'Qual é o seu aviso prévio ou quando você pode começar?',
    'Are you willing to relocate?': 'Você aceita mudar de cidade?',
    'LinkedIn profile URL': 'Endereço do perfil no LinkedIn',
    'GitHub URL': 'Endereço no GitHub',
    'Portfolio / personal website URL': 'Endereço do portfólio ou site pessoal',
    'Phone number': 'Telefone',
    'Email address': 'E-mail',
    'Current location (city, country)': 'Onde você mora (cidade, país)',
    'How many years of professional experience do you have?': 'Quantos anos de experiência profissional você tem?',
    'How did you hear about us?': 'Como você ficou sabendo da vaga?',
    'Which country do you live in?': 'Em que país você mora?',
    'Current salary': 'Salário atual',
    'Are you willing to travel for work?': 'Você aceita viajar a trabalho?',
    'Are you open to remote work?': 'Você aceita trabalho remoto?',
    'Are you open to hybrid work?': 'Você aceita trabalho híbrido?',
    'Are you open to working on-site?': 'Você aceita trabalho presencial?',
    'Highest level of education': 'Escolaridade',
    "Do you have a driver's license?": 'Você tem carteira de motorista?',
    'Are you 18 or older?': 'Você tem 18 anos ou mais?',
    'Are you related to anyone who works at the company?': 'Você é parente de alguém que trabalha na empresa?',
    Gender: 'Gênero',
    'Race / ethnicity': 'Raça ou etnia',
    'Veteran status': 'Veterano das forças armadas',
    'Disability status': 'Deficiência',
  },
  manual: {
    title: 'Responda às perguntas do formulário',
    intro: 'Cole as perguntas do formulário, uma por linha. Confira as respostas marcadas com',
    check: 'Conferir',
    checkTitle: 'O app não teve certeza de que seu perfil sustenta isto. Confira antes de usar.',
    pasteLabel: 'Perguntas do formulário de candidatura',
    pastePlaceholder:
      'Por que você quer trabalhar aqui? (máx. 500 caracteres)\nDescreva um projeto que você liderou.\nComo você soube da vaga?',
    addQuestions: 'Adicionar perguntas',
    draftUsual: 'Escrever as respostas longas de sempre',
    commonTitle: (company) =>
      `“Por que você quer trabalhar na ${company}?”, “Por que você combina com esta vaga?”, “Há algo mais que você gostaria de contar?”`,
    thisCompany: 'empresa',
    loading: 'Carregando as perguntas…',
    loadFailed: (error) => `Não foi possível carregar as perguntas: ${error}`,
    write: 'Escrever',
    rewrite: 'Reescrever',
    writing: 'Escrevendo…',
    writeN: (n) => `Escrever ${answerCount(n)}`,
    writingN: (n) => `Escrevendo ${answerCount(n)}…`,
    allAnswered: 'Tudo respondido',
    count: (all, toCheck) => questionCount(all) + (toCheck ? ` · ${num(toCheck)} para conferir` : ''),
    remove: 'Remover',
    removeAria: (question) => `Remover “${question}”`,
    lengthFor: (question) => `Tamanho da resposta a “${question}”`,
    short: 'Resposta curta',
    long: 'Resposta longa',
    limit: 'Limite',
    none: 'nenhum',
    limitAria: (question) => `Limite de caracteres de “${question}”`,
    characters: 'caracteres',
    limitInvalid: 'O limite de caracteres é um número inteiro, ou vazio para nenhum.',
    source: { llm: 'Escrita pelo app', user: 'Sua resposta' },
    answerAria: (question) => `Resposta a “${question}”`,
    placeholderType: 'Digite sua resposta.',
    placeholderNotYet: 'Ainda não escrita. Peça para escrever ou digite sua própria resposta.',
    charCount: (length, limit) => (limit ? `${num(length)} / ${num(limit)} caracteres` : `${num(length)} caracteres`),
    overLimit: (n) => ` · ${num(n)} acima do limite`,
    unsaved: 'Não salva',
    writeAria: (question) => ` a resposta a “${question}”`,
    copyWhat: (question) => `a resposta a “${question}”`,
    blankHint:
      'Seu perfil não diz, então o app deixou em branco. Digite sua resposta, ou inclua isso no perfil e peça para reescrever.',

    added: (n) =>
      `${plural(n, {
        one: '{n} pergunta adicionada',
        other: '{n} perguntas adicionadas',
      })}. Confira se cada uma é curta ou longa, indique o limite de caracteres, se houver, e peça para escrever.`,
    alreadyListed: 'Essas perguntas já estão na lista.',
    addFailed: (error) => `Não foi possível adicionar as perguntas: ${error}`,
    saveEditFailed: (error) => `Não foi possível salvar sua edição: ${error}`,
    changeFailed: (error) => `Não foi possível mudar: ${error}`,
    removeFailed: (error) => `Não foi possível remover: ${error}`,
    writeFailed: (error) => `Não foi possível escrever as respostas: ${error}`,
    oneFailed: (error) => `Não foi possível escrever esta: ${error}`,
    held: 'Não escrita: sua edição aqui ainda não foi salva. Salve-a (ou desfaça) e peça de novo.',
    oneNotWritten: 'Essa resposta não foi escrita: salve antes a sua edição.',
    nothingWrittenSave: (n) =>
      `Nada foi escrito: salve antes ${plural(n, {
        one: 'sua {n} edição',
        other: 'suas {n} edições',
      })}, para o app não escrever por cima.`,
    nothingWrittenEdits: 'Nada foi escrito: salve antes as suas edições.',
    skipped: (n) =>
      `${plural(n, { one: '{n} pergunta pulada', other: '{n} perguntas puladas' })}, com edição ainda não salva.`,
    rewritten: 'Reescrita.',
    wrote: (n) => plural(n, { one: '{n} resposta escrita.', other: '{n} respostas escritas.' }),
    blank: (n) =>
      n === 1
        ? 'Uma pergunta não pôde ser respondida com seu perfil: digite você essa resposta.'
        : `${num(n)} perguntas não puderam ser respondidas com seu perfil: digite você essas respostas.`,
    alreadyWritten: 'Essas respostas já estão escritas.',
    nothingToWrite: 'Nada a escrever.',
    failed: (n) => `${plural(n, { one: '{n} pergunta falhou', other: '{n} perguntas falharam' })}: tente de novo.`,
    stoppedEarly: (why, left) =>
      `Parou antes do fim: ${why}${left ? ` ${questionCount(left)} ainda sem resposta.` : ''}`,
    checkMarked: (n) =>
      `Confira ${plural(n, { one: 'a {n} resposta marcada', other: 'as {n} respostas marcadas' })} com “Conferir”.`,
  },
}
