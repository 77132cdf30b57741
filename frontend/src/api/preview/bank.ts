import { type BankEntry, type InterviewTurn, readBankEntry } from '../../records'
import { isOnboarded, option, sample } from './options'
import { profile } from './profile'
import { hoursAgo, now, say, work } from './world'

const entries: BankEntry[] = (
  isOnboarded && sample !== 'empty'
    ? [
        {
          id: 'settlement',
          title: 'Cut the nightly settlement from 5 hours to 22 minutes',
          experience: { company: 'Cobalto Pagamentos', title: 'Senior backend engineer' },
          situation: 'The nightly settlement ran over breakfast, and shops saw yesterday’s balance until noon.',
          task: 'Make it end before the first shop opens, without touching the bank’s file format.',
          action:
            'Streamed the records through PostgreSQL instead of files, and ran old and new side by side for a month.',
          result: 'It ends at 2 a.m. now. Nobody has been called at night since.',
          metrics: [
            { value: '22', unit: 'minutes', label: 'instead of 5 hours' },
            { value: '0', unit: '', label: 'night calls in two years' },
          ],
          skills: ['Data migration', 'Incident response'],
          tech: ['PostgreSQL', 'Go'],
          roleTypes: ['Backend engineer'],
          domain: 'Payments',
          start: '2022-03',
          end: '2022-09',
          source: 'interview',
          updatedAt: hoursAgo(24 * 20),
        },
        {
          id: 'routes',
          title: 'Saved 11% of fuel with a route planner',
          experience: { company: 'Rota Sul Logística', title: 'Backend engineer' },
          action: 'Replaced routes written by hand with a planner, together with the drivers who knew the roads.',
          result: 'The fleet drives 11% less, and drivers are home for dinner.',
          metrics: [{ value: '11', unit: '%', label: 'less fuel' }],
          skills: ['Stakeholder work'],
          tech: ['Java', 'Redis'],
          domain: 'Logistics',
          source: 'resume',
          updatedAt: hoursAgo(24 * 60),
        },
        {
          id: 'mentoring',
          title: 'Mentored four engineers, two of whom lead teams today',
          experience: { company: 'Cobalto Pagamentos', title: 'Senior backend engineer' },
          skills: ['Mentoring'],
          source: 'user',
          updatedAt: hoursAgo(5),
        },
      ]
    : []
).map(readBankEntry)

let lastInterview = entries.length ? Date.now() - Number(option('interviewed') || 20) * 86_400_000 : 0

function save(entry: BankEntry, source: string) {
  const saved = readBankEntry({ ...entry, source, id: entry.id || `entry-${Date.now()}`, updatedAt: now() })
  const place = entries.findIndex((other) => other.id === saved.id)
  if (place >= 0) entries[place] = saved
  else entries.unshift(saved)
  return saved
}

const questions = () => [
  say(
    'Think of your time there. Which problem bothered everybody when you came, and is gone today?',
    'Pense no seu tempo lá. Que problema incomodava todo mundo quando você chegou e hoje não existe mais?',
  ),
  say('And what did you do about it yourself?', 'E o que foi que você fez?'),
  say(
    'What came of it? A number makes it real: how much, how many, how fast.',
    'O que resultou disso? Um número torna tudo concreto: quanto, quantos, quão rápido.',
  ),
]

export const bankMethods = {
  ListAchievements: () => entries,
  SaveAchievement: (entry: BankEntry) => save(entry, 'user'),
  ConfirmAchievement: (entry: BankEntry) => save(entry, 'interview'),
  DeleteAchievement: (id: string) => void entries.splice(0, Infinity, ...entries.filter((entry) => entry.id !== id)),
  GetBankStatus: () => {
    const daysSince = lastInterview ? Math.floor((Date.now() - lastInterview) / 86_400_000) : -1
    return { count: entries.length, daysSince, due: daysSince < 0 || daysSince >= 90 }
  },
  InterviewStep: async (turns: InterviewTurn[], finish: boolean) => {
    await work(1_300)
    const told = turns.filter((turn) => !turn.skipped).map((turn) => turn.answer)
    if (told.length) lastInterview = Date.now()
    const [role] = profile().experience
    const focus = {
      company: role?.company,
      title: role?.title,
      reason: say('nothing with a number yet', 'ainda sem nenhum número'),
    }
    const all = questions()
    if (!finish && turns.length < all.length) return { kind: 'question', question: all[turns.length], focus }
    if (!told.length) return { kind: 'done' }
    const number = /(\d[\d.,]*)\s*(%|x|ms)?/.exec(told.join(' '))
    return {
      kind: 'draft',
      draft: {
        title: told.at(-1)!.slice(0, 80),
        experience: focus,
        situation: told[0],
        action: told[1] ?? '',
        result: told[2] ?? '',
        metrics: number ? [{ value: number[1], unit: number[2] ?? '', label: '' }] : [],
        source: 'interview',
      },
      dropped: [
        { field: 'skill', text: say('Leadership', 'Liderança') },
        { field: 'company', text: 'Instituto Prisma' },
      ],
      duplicateOf: '',
    }
  },
}
