import { type Profile, readProfile } from '../../records'

/** The sample candidate's résumé as an import reads it. */
/** What the sample résumé says beside that. */
export const resumeProjects = ['Built a route planner that four food banks in Porto use']

export const resumeProfile = (): Profile =>
  readProfile({
    basics: {
      name: 'Ana Ribeiro',
      email: 'ana.ribeiro@example.com',
      phone: '+55 51 95555 0134',
      location: 'Porto Alegre, Brazil',
      headline: 'Senior backend engineer · payments and data pipelines',
      summary:
        'Backend engineer with nine years in payments and logistics. I turn fragile batch jobs into services that people trust, and leave them documented and easy to run.',
      links: [
        { label: 'GitHub', url: 'https://github.example/anaribeiro' },
        { label: 'Portfolio', url: 'https://anaribeiro.example' },
      ],
    },
    experience: [
      {
        id: 'exp-1',
        company: 'Cobalto Pagamentos',
        title: 'Senior backend engineer',
        location: 'Remote',
        start: '2021-04',
        current: true,
        highlights: [
          'Cut the nightly settlement from 5 hours to 22 minutes by streaming it through PostgreSQL instead of files.',
          'Led the move of 14 services to Kubernetes without a minute of planned downtime.',
          'Built the ledger that reconciles 3.2 million payments a day, with no unexplained difference in two years.',
          'Mentored four engineers; two of them lead teams today.',
        ],
        skills: ['Go', 'PostgreSQL', 'Kafka', 'Kubernetes'],
      },
      {
        id: 'exp-2',
        company: 'Rota Sul Logística',
        title: 'Backend engineer',
        location: 'Porto Alegre, Brazil',
        start: '2018-02',
        end: '2021-03',
        highlights: [
          'Designed the tracking API that 600 shippers use, answering in under 80 ms at the 99th percentile.',
          'Replaced hand-written delivery routes with a planner that saved 11% of fuel.',
        ],
        skills: ['Java', 'Spring', 'Redis', 'AWS'],
      },
      {
        id: 'exp-3',
        company: 'Instituto Prisma',
        title: 'Software developer',
        location: 'Porto Alegre, Brazil',
        start: '2015-07',
        end: '2018-01',
        highlights: ['Wrote the enrolment system for 40 schools and taught their staff to use it.'],
        skills: ['Python', 'Django'],
      },
    ],
    education: [
      {
        school: 'Universidade do Vale Verde',
        degree: 'BSc',
        field: 'Computer Science',
        start: '2011',
        end: '2015',
      },
    ],
    skills: [
      'Go',
      'Java',
      'Python',
      'PostgreSQL',
      'Kafka',
      'Redis',
      'Kubernetes',
      'AWS',
      'Terraform',
      'API design',
      'Observability',
    ],
    languages: [
      { name: 'Portuguese', level: 'Native or bilingual' },
      { name: 'English', level: 'Full professional' },
      { name: 'Spanish', level: 'Limited working' },
    ],
    certifications: ['Certified Kubernetes Administrator'],
  })

/** The same candidate after the first run. */
export const finishedProfile = (): Profile => {
  const profile = resumeProfile()
  Object.assign(profile.preferences, {
    targetRoles: ['Senior backend engineer', 'Staff engineer', 'Platform engineer'],
    seniority: ['senior', 'staff'],
    locations: ['Remote (worldwide)', 'Lisbon, Portugal', 'Porto Alegre, Brazil'],
    workMode: 'remote',
    salaryMin: 90_000,
    salaryCurrency: 'USD',
    workAuthorization: 'Authorized to work in Brazil and Portugal',
    noticePeriod: '1 month',
    dealbreakers: 'No gambling, no on-call every week.',
    excludedCompanies: ['Cobalto Pagamentos'],
    aboutMe: 'I like small teams that ship weekly and write things down.',
  })
  profile.answers = defaultAnswers(profile).map((answer) =>
    answer.key === 'willing_to_relocate' ? { ...answer, answer: 'Yes, within Europe' } : answer,
  )
  return profile
}

const derived: [string, string, (profile: Profile) => string][] = [
  ['work_authorization', 'Are you legally authorized to work in this country?', (p) => p.preferences.workAuthorization],
  [
    'needs_sponsorship',
    'Will you now or in the future require visa sponsorship?',
    (p) => (p.preferences.needsSponsorship ? 'Yes' : 'No'),
  ],
  [
    'desired_salary',
    'What are your salary expectations?',
    ({ preferences: { salaryMin, salaryCurrency } }) => (salaryMin ? `${salaryMin} ${salaryCurrency}` : ''),
  ],
  ['notice_period', 'What is your notice period / earliest start date?', (p) => p.preferences.noticePeriod],
  ['github_url', 'GitHub URL', (p) => p.basics.links.find((link) => link.label === 'GitHub')?.url ?? ''],
  ['phone', 'Phone number', (p) => p.basics.phone],
  ['email', 'Email address', (p) => p.basics.email],
  ['current_location', 'Current location (city, country)', (p) => p.basics.location],
  [
    'years_of_experience',
    'How many years of professional experience do you have?',
    (p) => (p.experience.length ? '11' : ''),
  ],
]

const asked: [string, string, string, boolean?][] = [
  ['willing_to_relocate', 'Are you willing to relocate?', ''],
  ['referral_source', 'How did you hear about us?', 'Company website'],
  ['current_salary', 'Current salary', 'Prefer not to disclose'],
  ['ok_remote', 'Are you open to remote work?', 'Yes'],
  ['education_level', 'Highest level of education', "Bachelor's degree"],
  ['over_18', 'Are you 18 or older?', 'Yes'],
  ['related_to_employee', 'Are you related to anyone who works at the company?', 'No'],
  ['eeo_gender', 'Gender', 'Prefer not to say', true],
  ['eeo_race_ethnicity', 'Race / ethnicity', 'Prefer not to say', true],
  ['eeo_veteran_status', 'Veteran status', 'Prefer not to say', true],
  ['eeo_disability', 'Disability status', 'Prefer not to say', true],
]

export function defaultAnswers(profile: Profile): Profile['answers'] {
  const kept = new Map(profile.answers.map((answer) => [answer.key, answer]))
  const sheet = [
    ...derived.map(([key, question, answer]) => ({
      key,
      question,
      answer: answer(profile),
      optional: false,
      derived: true,
    })),
    ...asked.map(
      ([key, question, answer, optional = false]) =>
        kept.get(key) ?? { key, question, answer, optional, derived: false },
    ),
  ]
  const known = new Set(sheet.map((answer) => answer.key))
  return [...sheet, ...profile.answers.filter((answer) => !known.has(answer.key))]
}
