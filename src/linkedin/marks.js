// What LinkedIn's pages are recognised by, in English and Portuguese. Its markup changes with every release, so nothing
// here is a class or an id: only words that people read or screen readers say. Whoever repairs a read begins here, and with
// the addresses in places_internal.h.
//
// "known": told by people who know the site. "memory": remembered. "guess": nobody has looked.

/** Words of buttons, fields and headings, as a whole. @type {Record<string, string[]>} */
const liWords = {
  connect: ['Connect', 'Conectar', 'Conectar-se'], // known
  pending: ['Pending', 'Pendente'], // known
  message: ['Message', 'Mensagem', 'Enviar mensagem'], // known
  follow: ['Follow', 'Seguir'], // memory
  more: ['More', 'More actions', 'Mais', 'Mais ações'], // known
  addNote: ['Add a note', 'Adicionar nota'], // known
  withoutNote: ['Send without a note', 'Enviar sem nota'], // known
  send: ['Send', 'Send invitation', 'Send now', 'Enviar', 'Enviar convite', 'Enviar agora'], // known; labels: memory
  save: ['Save', 'Salvar', 'Add to profile', 'Adicionar ao perfil'], // known; the other two: guess
  writeMessage: ['Write a message', 'Escreva uma mensagem'], // memory
  easyApply: ['Easy Apply', 'Candidatura simplificada'], // memory
  apply: ['Apply', 'Apply on company website', 'Candidatar-se', 'Candidate-se', 'Candidatar-se no site da empresa'], // memory
  aboutJob: ['About the job', 'Sobre a vaga'], // memory
  notifyNetwork: ['Notify network', 'Notificar a rede'], // known: a switch in the forms of positions and of education
  hiringTeam: ['Meet the hiring team', 'Conheça a equipe de contratação'], // memory
  jobPoster: ['Job poster', 'Autor da vaga', 'Autora da vaga', 'Anunciante da vaga'], // memory
  // Sections of a profile (memory), and those that aren't about the member (guess).
  experience: ['Experience', 'Experiência'],
  education: ['Education', 'Formação acadêmica'],
  skills: ['Skills', 'Competências'],
  languages: ['Languages', 'Idiomas'],
  projects: ['Projects', 'Projetos'],
  strangers: [
    'Activity',
    'Atividades',
    'Atividade',
    'Interests',
    'Interesses',
    'Analytics',
    'Análises',
    'Análise',
    'Suggested for you',
    'Sugerido para você',
    'Recommendations',
    'Recomendações',
    'People also viewed',
    'Explore Premium profiles', // known
    'More profiles for you', // known
    'Explore perfis Premium',
    'Mais perfis para você',
    'People you may know',
    'Pessoas que talvez você conheça',
  ],
  // Numbers of the member: what stands beside each (memory).
  profileViews: [
    'Profile views',
    'Profile viewers',
    'Visualizações do perfil',
    'Visualizações de perfil',
    'Visualização de perfil',
  ],
  // "Profile appearances" is another measure: it counts posts and comments, too.
  searchAppearances: ['Search appearances', 'Ocorrências em resultados de pesquisa', 'Aparições em pesquisas'],
  postImpressions: ['Post impressions', 'Impressões da publicação', 'Impressões de publicações', 'Impressões de publicação'],
  connections: ['Connections', 'Conexões'],
  followers: ['Followers', 'Total followers', 'Seguidores', 'Total de seguidores'],
};

/** Parts of texts; what begins with a capital letter begins them. @type {Record<string, string[]>} */
const liPhrases = {
  invite: ['Invite ', 'Convidar ', 'Convide '], // memory: how a Connect button is read out, before the person's name
  company: ['Company, ', 'Empresa, '], // known: how the box with a posting's company is read out, before its name
  withdraw: ['withdraw invitation sent to', 'retirar convite enviado', 'retirar o convite enviado'], // known; the others: guess
  dismiss: ['Dismiss ', 'Descartar '], // memory: the button that takes a posting off a list, before its title
  strangers: ['you might be interested in', 'que podem ser do seu interesse'], // known; the other: guess
  nearly: ['close to', 'approaching', 'perto d', 'próximo d', 'aproximando d'], // known; the others: guess
  limit: ['limit'], // also "limite"
  openProfile: ['View ', 'Ver perfil'], // memory: how a link to a person is read out
  degree: ['degree connection', 'Conexão de '], // memory
  mutual: ['mutual connection', 'conexões em comum', 'conexão em comum'], // memory
  // the "commercial use limit" of free accounts, documented; the other words: memory
  searchLimit: [
    'commercial use limit',
    'monthly limit for profile searches',
    'limite de uso comercial',
    'limite mensal de pesquisas de perfis',
  ],
  showAll: ['Show all', 'Exibir tod', 'Mostrar tod'], // memory
  remote: ['remote', 'remoto'], // memory, and the next two
  hybrid: ['hybrid', 'híbrido'],
  onsite: ['on-site', 'onsite', 'presencial'],
};

/**
 * What LinkedIn says when it stops somebody, by the kind of warning; the first that fits counts. All from memory or guessed,
 * but for the weekly limit and what is marked. Looked for only where LinkedIn itself speaks (liVoice).
 * @type {[string, string[]][]}
 */
const liWarnings = [
  [
    'captcha',
    [
      'quick security check',
      'security verification',
      'verificação rápida de segurança',
      'verificação de segurança rápida',
      "you're not a robot",
      'não é um robô',
    ],
  ],
  [
    'restricted',
    [
      'account has been restricted',
      'restricted your account',
      'account has been temporarily restricted',
      'access to your account has been',
      'account is restricted',
      'unusual activity',
      'tools that automate',
      'conta foi restrita',
      'restringimos sua conta',
      'restringimos temporariamente sua conta',
      'conta foi temporariamente restrita',
      'acesso à sua conta foi',
      'conta está restrita',
      'atividade incomum',
      'atividade suspeita',
    ],
  ],
  [
    'note_quota',
    [
      'out of free custom notes', // known
      'out of free personalized',
      'no free personalized',
      'used all your free personalized',
      'used all of your free personalized',
      'limit for personalized',
      'notas personalizadas gratuitas acabaram',
      'convites personalizados gratuitos acabaram',
      'usou todos os convites personalizados',
      'limite de convites personalizados',
    ],
  ], // not what tells how many are left
  [
    'limit',
    ['invitation limit', 'out of invitations', 'limite semanal de convites', 'limite de convites', 'não tem mais convites'],
  ],
  [
    'email',
    [
      'enter their email to connect',
      'enter their email address to connect',
      'digite o e-mail dele para se conectar',
      'e-mail dessa pessoa para se conectar',
    ],
  ],
  [
    'unavailable',
    [
      "page doesn't exist",
      'page not found',
      'profile not found',
      'profile is not available',
      "this profile isn't available",
      'página não existe',
      'página não encontrada',
      'perfil não encontrado',
      'perfil não está disponível',
    ],
  ],
  ['checkpoint', ['quick verification', "confirm it's you", 'verificação rápida', 'confirme que é você']],
];
// The limit that LinkedIn calls just "invitation limit" typically lasts a week as well.
const liWeekly = ['weekly', 'week', 'invitation limit reached', 'semanal', 'semana', 'limite de convites atingido'];
