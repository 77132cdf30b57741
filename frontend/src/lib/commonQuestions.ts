import { intlLocale, messages } from '../messages'
import type { CommonQuestion, Profile } from '../records'
import { questionLabel } from './labels'
import { typedAmount } from './money'

const folded = (text: string) => text.trim().toLowerCase()
const levelOf = (language: string, { languages }: Profile) =>
  languages.find(({ name }) => folded(name) === folded(language))

/** What the profile on the page answers to a common question. Blank: it is still open. */
export function commonAnswer({ bind, key, language, options, value, suggested }: CommonQuestion, has: Profile): string {
  const { salaryMin, noticePeriod } = has.preferences
  if (bind === 'salary') return salaryMin > 0 ? String(salaryMin) : ''
  if (bind === 'noticePeriod') return noticePeriod
  if (bind === 'location') return has.basics.location
  if (bind === 'language') {
    const level = levelOf(language, has)?.level ?? ''
    return !level || options.includes(level) ? level : value || level
  }
  const saved = has.answers.find((answer) => answer.key === key)
  if (!saved) return value
  return saved.answer.trim() ? saved.answer : suggested
}

/** Writes an answer where the profile keeps it. */
export function answerCommon({ bind, key, language, question }: CommonQuestion, answer: string, into: Profile): void {
  if (bind === 'salary') into.preferences.salaryMin = typedAmount(answer, into.preferences.salaryMin)
  else if (bind === 'noticePeriod') into.preferences.noticePeriod = answer
  else if (bind === 'location') into.basics.location = answer
  else if (bind === 'language') {
    const known = levelOf(language, into)
    if (known) known.level = answer
    else if (answer) into.languages.push({ name: language, level: answer })
  } else {
    const saved = into.answers.find((other) => other.key === key)
    if (saved) saved.answer = answer
    else into.answers.push({ key, question, answer, optional: false, derived: false })
  }
}

const languageCodes: Record<string, string> = {
  english: 'en',
  spanish: 'es',
  portuguese: 'pt',
  french: 'fr',
  german: 'de',
  italian: 'it',
  dutch: 'nl',
  chinese: 'zh',
  japanese: 'ja',
}

/** The name of a country or language in the language of the interface; the fallback for a code that is none. */
function nameOf(type: 'region' | 'language', code: string | undefined, fallback: string): string {
  try {
    return new Intl.DisplayNames(intlLocale(), { type }).of(code?.toUpperCase() ?? '') ?? fallback
  } catch {
    return fallback
  }
}

/** "pt" reads "Portugal". */
export const countryName = (code: string): string => nameOf('region', code, code.toUpperCase())

/** The question as it is shown: the program words it in English, and some hold for one country or language. */
export function commonLabel({ key, question, bind, input, language, currency }: CommonQuestion, has: Profile): string {
  const texts = messages.answers.scoped
  const [subject, scope = ''] = key.split(':')
  const country = nameOf('region', scope, '')
  if (subject === 'work_authorization' && country) return texts.authorized(country)
  if (subject === 'needs_sponsorship' && country) return texts.sponsorship(country)
  if (bind === 'language') return texts.level(nameOf('language', languageCodes[scope], language))
  const money = input === 'amount' && (bind === 'salary' ? has.preferences.salaryCurrency : currency)
  return questionLabel(question) + (money ? ` (${money})` : '')
}
