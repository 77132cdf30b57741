import { type JobView, readJobView } from '../../records'
import { hoursAgo, say } from './world'

type Pay = [min: number, max: number, currency: string, interval: string]

/** Company, title, place, work mode, board, hours since first seen, pay. */
type Posting = [string, string, string, string, string, number, Pay?]

/** Best matches first; the statuses below go by the place in this list. */
const matches: Posting[] = [
  [
    'Tidepool Health',
    'Staff Backend Engineer',
    'Remote; Lisbon; Porto; Madrid; Berlin; Amsterdam',
    'remote',
    'greenhouse',
    3,
    [135_000, 165_000, 'EUR', 'year'],
  ],
  [
    'Lumen Freight',
    'Senior Platform Engineer',
    'Remote (Americas)',
    'remote',
    'ashby',
    3,
    [140_000, 175_000, 'USD', 'year'],
  ],
  [
    'Mossbank',
    'Senior Backend Engineer, Ledger',
    'Lisbon, Portugal',
    'hybrid',
    'lever',
    5,
    [78_000, 95_000, 'EUR', 'year'],
  ],
  [
    'Farol Seguros',
    'Engenheira de Software Sênior (Backend)',
    'Porto Alegre, Brasil',
    'hybrid',
    'gupy',
    5,
    [16_000, 21_000, 'BRL', 'month'],
  ],
  [
    'Quayside Labs',
    'Backend Engineer, Payments',
    'Remote (worldwide)',
    'remote',
    'himalayas',
    8,
    [110_000, 0, 'USD', 'year'],
  ],
  ['Fernweh Travel', 'Staff Engineer, Core Services', 'Berlin, Germany', 'hybrid', 'workable', 20],
  [
    'Brightwater Energy',
    'Senior Data Platform Engineer',
    'Remote (EU)',
    'remote',
    'ashby',
    22,
    [88_000, 104_000, 'EUR', 'year'],
  ],
  ['Orchard & Pine', 'Platform Engineer', 'Remote', 'remote', 'weworkremotely', 26, [70, 85, 'USD', 'hour']],
  [
    'Nimbus Ledger',
    'Principal Engineer, Settlement',
    'London, United Kingdom',
    'hybrid',
    'greenhouse',
    27,
    [120_000, 145_000, 'GBP', 'year'],
  ],
  [
    'Vereda Educação',
    'Pessoa Engenheira de Plataforma',
    'Remoto, Brasil',
    'remote',
    'inhire',
    30,
    [14_500, 18_000, 'BRL', 'month'],
  ],
  [
    'Cinder Robotics',
    'Senior Software Engineer, Fleet Backend',
    'Toronto, Canada',
    'remote',
    'ashby',
    31,
    [150_000, 180_000, 'CAD', 'year'],
  ],
  ['Halden Maritime', 'Backend Engineer (Go)', 'Oslo, Norway', 'hybrid', 'teamtailor', 46],
  [
    'Paperplane',
    'Senior Backend Engineer',
    'Remote (worldwide)',
    'remote',
    'lever',
    47,
    [125_000, 150_000, 'USD', 'year'],
  ],
  ['Serra Azul Bank', 'Especialista em Engenharia de Software', 'São Paulo, Brasil', 'onsite', 'gupy', 50],
  [
    'Kestrel Analytics',
    'Senior Engineer, Streaming',
    'Remote (Europe)',
    'remote',
    'recruitee',
    52,
    [82_000, 98_000, 'EUR', 'year'],
  ],
  [
    'Juniper Clinics',
    'Backend Engineer',
    'Austin, United States',
    'hybrid',
    'workday',
    54,
    [130_000, 155_000, 'USD', 'year'],
  ],
  [
    'Tideline',
    'Senior Site Reliability Engineer',
    'Remote',
    'remote',
    'remoteok',
    70,
    [115_000, 140_000, 'USD', 'year'],
  ],
  ['Aurora Foods', 'Software Engineer, Supply Chain', 'Lisbon, Portugal', 'onsite', 'google_jobs', 72],
  [
    'Pilot & Wren',
    'Lead Backend Engineer',
    'Dublin, Ireland',
    'hybrid',
    'greenhouse',
    75,
    [95_000, 120_000, 'EUR', 'year'],
  ],
  [
    'Campo Digital',
    'Desenvolvedora Backend Java',
    'Curitiba, Brasil',
    'remote',
    'solides',
    78,
    [9_000, 13_000, 'BRL', 'month'],
  ],
  ['Stonebridge Legal Tech', 'Senior Engineer, Documents', 'Remote (EU)', 'remote', 'workable', 96],
  [
    'Glasshouse Media',
    'Backend Engineer, Recommendations',
    'Amsterdam, Netherlands',
    'hybrid',
    'smartrecruiters',
    98,
    [75_000, 90_000, 'EUR', 'year'],
  ],
  ['Northfold', 'Infrastructure Engineer', 'Remote (worldwide)', 'remote', 'jobicy', 101],
  [
    'Ponte Alta',
    'Engenheiro de Dados Sênior',
    'Recife, Brasil',
    'remote',
    'quickin',
    120,
    [12_000, 16_000, 'BRL', 'month'],
  ],
  ['Marrow Games', 'Server Engineer', 'Stockholm, Sweden', 'onsite', 'teamtailor', 122],
  [
    'Clearwell',
    'Senior Backend Engineer, Identity',
    'Remote (US)',
    'remote',
    'ashby',
    125,
    [155_000, 190_000, 'USD', 'year'],
  ],
  ['Sable Insurance', 'Software Engineer II', 'Madrid, Spain', 'hybrid', 'workday', 144],
  ['Trama Têxtil', 'Analista Desenvolvedor Pleno', 'Blumenau, Brasil', 'onsite', 'recrutei', 147],
  ['Wayfinder Maps', 'Backend Engineer, Geodata', 'Remote', 'remote', 'lever', 150, [105_000, 130_000, 'USD', 'year']],
  ['Hollow Oak Studio', 'Full-stack Engineer', 'Bristol, United Kingdom', 'hybrid', 'manual', 168],
  ['Ember & Co', 'Software Engineer', 'Warsaw, Poland', 'remote', 'greenhouse', 170, [240_000, 300_000, 'PLN', 'year']],
  [
    'Lagoa Saúde',
    'Tech Lead Backend',
    'Florianópolis, Brasil',
    'hybrid',
    'gupy',
    172,
    [19_000, 24_000, 'BRL', 'month'],
  ],
]

/** For each place in the list: status, score. */
const states: [JobView['status'], number | null][] = [
  ['queued', 96],
  ['queued', 93],
  ['queued', 91],
  ['queued', 90],
  ['queued', 88],
  ['queued', 86],
  ['tailored', 85],
  ['queued', 84],
  ['applied', 94],
  ['queued', 82],
  ['applied', 89],
  ['tailored', 81],
  ['applied', 87],
  ['scored', 79],
  ['tailor_failed', 83],
  ['scored', 76],
  ['applied', 80],
  ['scored', 72],
  ['failed', 84],
  ['scored', 69],
  ['applied', 77],
  ['scored', 66],
  ['applying', 78],
  ['scored', 61],
  ['scored', 58],
  ['applied', 75],
  ['scored', 49],
  ['scored', 41],
  ['new', null],
  ['new', null],
  ['new', null],
  ['new', null],
]

type Aside = [JobView['setAsideKind'], () => string]

/** Company, title, place and why it was set aside. */
const setAside: [string, string, string, Aside][] = [
  [
    'Mossbank',
    'Head of People',
    'Lisbon, Portugal',
    ['role', () => say('Not one of your roles', 'Não é um dos seus cargos')],
  ],
  [
    'Clearwell',
    'Junior Backend Engineer',
    'Remote (US)',
    ['seniority', () => say('Asks for another seniority', 'Pede outra senioridade')],
  ],
  [
    'Sable Insurance',
    'Backend Engineer',
    'Singapore',
    ['location', () => say('Outside your locations · Singapore', 'Fora das suas localizações · Singapore')],
  ],
  ['Cinder Robotics', 'Embedded Engineer', 'Osaka, Japan', ['language', () => say('Needs Japanese', 'Exige Japanese')]],
  [
    'Aurora Foods',
    'Software Engineer',
    'Chicago, United States',
    ['residence', () => say('Only for candidates in United States', 'Só para candidatos em United States')],
  ],
  [
    'Serra Azul Bank',
    'Engenheiro Backend',
    'São Paulo, Brasil',
    ['work_mode', () => say('Not your work mode', 'Fora do seu modelo de trabalho')],
  ],
  [
    'Cobalto Pagamentos',
    'Staff Engineer',
    'Remote',
    ['company', () => say('On your excluded companies', 'Nas suas empresas excluídas')],
  ],
  ['Halden Maritime', 'Platform Engineer', 'Oslo, Norway', ['closed', () => say('Posting closed', 'Vaga encerrada')]],
  [
    'Glasshouse Media',
    'Backend Engineer',
    'Remote (EU)',
    ['stale', () => say('Posted over six months ago', 'Publicada há mais de seis meses')],
  ],
  [
    'Vereda Educação',
    'Banco de Talentos Tecnologia',
    'Remoto, Brasil',
    ['talent_pool', () => say('A talent pool, not an opening', 'Banco de talentos, não uma vaga aberta')],
  ],
  [
    'Lucky Harbor Casino',
    'Senior Backend Engineer',
    'Malta',
    ['skipped', () => say('Dealbreaker · gambling', 'Critério eliminatório · gambling')],
  ],
  [
    'Tideline',
    'Support Engineer',
    'Remote',
    ['ai', () => say('AI: a support role with little engineering', 'IA: a support role with little engineering')],
  ],
  [
    'Ember & Co',
    'Payments Engineer',
    'Warsaw, Poland',
    ['skipped', () => say('Skipped · Salary too low', 'Pulada · Salary too low')],
  ],
]

const slug = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[^\w ]/g, '')
    .trim()
    .toLowerCase()
    .replace(/ +/g, '-')

/** Sites whose forms the program can fill. */
const fillable = [
  'greenhouse',
  'ashby',
  'lever',
  'gupy',
  'workable',
  'smartrecruiters',
  'recruitee',
  'teamtailor',
  'inhire',
]

/** Where automatic mode sends by itself. */
export const autoSites = ['greenhouse', 'lever', 'ashby']

export type SampleJob = JobView & { aside?: () => string }

function makeJob([company, title, location, workMode, source, hours, pay]: Posting, id: string): SampleJob {
  return readJobView({
    id,
    source,
    company,
    title,
    location,
    workMode,
    url: source === 'manual' ? '' : `https://jobs.example/${slug(company)}/${slug(title)}`,
    applyUrl: `https://jobs.example/${slug(company)}/${slug(title)}/apply`,
    postedAt: hoursAgo(hours + 26),
    firstSeenAt: hoursAgo(hours),
    compensation: pay && { min: pay[0], max: pay[1], currency: pay[2], interval: pay[3] },
    autoApply: fillable.includes(source),
    autoSend: autoSites.includes(source),
  })
}

export const reasonsFor = (score: number): { reasons: string[]; concerns: string[] } => ({
  reasons:
    score >= 50
      ? [
          'Nine years of backend work, six of them with payments, match the core of the role.',
          'You have run Kafka and PostgreSQL at the scale the posting describes.',
          ...(score >= 75 ? ['Remote work within your time zone, and pay above your minimum.'] : []),
        ]
      : ['Your Java experience covers part of the stack.'],
  concerns:
    score >= 90
      ? []
      : score >= 70
        ? ['They prefer experience with Rust, which your profile doesn’t mention.']
        : ['Half of the role is frontend work.', 'The pay isn’t stated.'],
})

/** The sample jobs, `times` over, with `queued` of them (when given) waiting in the review queue. */
export function sampleJobs(times: number, queued: number): SampleJob[] {
  const jobs: SampleJob[] = []
  const rounds = Math.max(times, Math.ceil(queued / matches.length))
  let left = queued
  for (let round = 0; round < rounds; round++) {
    matches.forEach((posting, i) => {
      const job = makeJob(posting, `job-${round}-${i}`)
      const [status, score] = states[i]!
      if (round > 0) job.title += ` (${round + 1})`
      Object.assign(job, { status, score, ...(score === null ? {} : reasonsFor(score)) })
      if (left > 0) {
        job.status = 'queued'
        left--
      }
      if (['queued', 'tailored', 'applied', 'applying', 'failed', 'tailor_failed'].includes(job.status)) finish(job, i)
      jobs.push(job)
    })
    setAside.forEach(([company, title, location, [kind, words]], i) => {
      const job = makeJob([company, title, location, '', 'greenhouse', 10 + i * 9], `aside-${round}-${i}`)
      jobs.push(
        Object.assign(job, { status: kind === 'skipped' ? 'skipped' : 'filtered', setAsideKind: kind, aside: words }),
      )
    })
  }
  return jobs
}

/** What jobs that came further have been through. */
function finish(job: SampleJob, place: number) {
  job.hasTailored = job.status !== 'tailor_failed'
  job.requiresDryRun = job.status === 'queued'
  if (job.status === 'tailor_failed') job.failReason = 'the PDF could not be written: no space left on device'
  if (job.status === 'failed') {
    Object.assign(job, {
      failReason: 'the form changed: the field “Phone” was not found',
      lastApplyMode: 'submit',
      mayHaveBeenSent: place === 18,
    })
  }
  if (job.status !== 'queued') return
  if (place === 0 || place === 2 || place === 7) {
    Object.assign(job, {
      requiresDryRun: false,
      lastApplyMode: 'dry_run',
      lastApplyOk: true,
      lastDryRunAt: hoursAgo(2 + place),
    })
  } else if (place === 1) {
    Object.assign(job, { lastApplyMode: 'dry_run', lastApplyOk: false })
  } else if (place === 9) {
    Object.assign(job, { hasTailored: false, tailorActivity: 'tailoring' })
  }
}

export function descriptionOf(job: JobView): string {
  if (job.source === 'linkedin') return ''
  return `About ${job.company}

${job.company} builds software that people rely on every day. We are 140 people in eleven countries, profitable since 2022, and careful about what we add.

What you'll do

• Own services from the first sketch to the night they need help, together with a team of five.
• Design APIs and data models that other teams build on without asking you.
• Move money, messages or goods exactly once, and prove it.
• Review designs, write down decisions, and help others grow.

What you bring

• Several years of backend experience in Go, Java or a similar language.
• A solid grip on PostgreSQL, queues such as Kafka, and running things on Kubernetes.
• Clear written English. You explain trade-offs without drama.
• Nice to have: Rust, Terraform, experience with payments or logistics.

What we offer

• ${job.workMode === 'onsite' ? 'A bright office in the centre of the city' : 'Work from where you are, with two meetings of the whole company a year'}.
• 30 days of holiday, parental leave for everyone, and a budget for learning.
• A short process: a call, a paid exercise of two hours, and a day with the team.

We read every application and answer within a week. Tell us about something you built that is still running.`
}
