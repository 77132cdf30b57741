import { sources } from '../../contract.json'
import { intlLocale, messages } from '../messages'
import type { JobView } from '../records'

export const capitalised = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1)

type ScoreBand = 'top' | 'good' | 'fair' | 'low' | 'none'

export function scoreBand(score: number | null): ScoreBand {
  if (score === null) return 'none'
  if (score >= 90) return 'top'
  if (score >= 70) return 'good'
  return score >= 50 ? 'fair' : 'low'
}
export const scoreLabel = (score: number | null): string => messages.jobs.scoreBand[scoreBand(score)]

/** What the program knows of its job sources; their names are the same in every language. */
const known: Record<string, { label: string; remoteJobs: boolean }> = sources
const knownSource = (source: string) => (Object.hasOwn(known, source) ? known[source] : undefined)

export function sourceLabel(source: string): string {
  if (source === 'manual') return messages.jobs.addedByYou
  return source === 'linkedin' ? 'LinkedIn' : (knownSource(source)?.label ?? source)
}

/** These free boards ask for a link back to the posting. */
export const isRemoteFeed = (source: string): boolean => knownSource(source)?.remoteJobs ?? false

/** The entry of a message table for a code of the program, or the code itself. */
export const labelOf = (table: Record<string, string>, code: string, fallback = code): string =>
  Object.hasOwn(table, code) ? table[code]! : fallback

/** Questions that hold for one country, as the program words them. */
const forOneCountry = [
  ['authorized', /^Authorized to work in (.+)\?$/],
  ['sponsorship', /^Need visa sponsorship in (.+)\?$/],
] as const

/** A question of a form; the usual ones have a name in every language. */
export function questionLabel(question: string): string {
  for (const [text, wording] of forOneCountry) {
    const country = wording.exec(question)?.[1]
    if (country) return messages.answers.scoped[text](countryLabel(country))
  }
  return labelOf(messages.answers.usual, question)
}

/** A country's name in the language of the interface, by its English one; any other text as it is. */
function countryLabel(name: string): string {
  const english = new Intl.DisplayNames('en', { type: 'region', fallback: 'none' })
  const letters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']
  const code = letters.flatMap((a) => letters.map((b) => a + b)).find((pair) => english.of(pair) === name)
  return (code && new Intl.DisplayNames(intlLocale(), { type: 'region' }).of(code)) ?? name
}

/** A saved answer as the user reads it. The program keeps the usual ones in English, and types them as each form wants. */
export function answerLabel({ key, answer }: { key: string; answer: string }): string {
  return key === 'home_country' ? countryLabel(answer) : questionLabel(answer)
}

/** Empty for a mode that the posting doesn't state. */
export const workModeLabel = (mode: string): string =>
  mode === 'unknown' ? '' : labelOf(messages.jobs.workMode, mode, mode.charAt(0).toUpperCase() + mode.slice(1))

/** What the status badge of a job says: the résumé being prepared comes before the status. */
export const jobStatusLabel = (job: Pick<JobView, 'status' | 'tailorActivity'>): string =>
  job.tailorActivity ? messages.jobs.tailorActivity[job.tailorActivity] : messages.jobs.jobStatus[job.status]

/** Where an answer in a form came from. */
export const answerSourceLabel = (source: string): string =>
  source ? labelOf(messages.jobs.source, source) : messages.apply.run.unknownSource

/** A list written with ";" cut to its first entries: "Lisbon; Porto; Braga +4". */
export function shortenList(text: string, keep = 3): string {
  const parts = text
    .split(';')
    .map((part) => part.trim())
    .filter(Boolean)
  return parts.length <= keep + 1 ? text : `${parts.slice(0, keep).join('; ')} +${parts.length - keep}`
}

/** The letters of a round badge that stands for a person. */
export function initials(name: string, email = ''): string {
  const parts = (name.trim() || (email.split('@')[0] ?? '')).split(/[\s._-]+/).filter(Boolean)
  const chosen = name.trim() && parts.length > 1 ? [parts[0]!, parts.at(-1)!] : parts.slice(0, 1)
  return chosen.map((part) => [...part][0]!.toUpperCase()).join('') || '?'
}
