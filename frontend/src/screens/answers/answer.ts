import { messages } from '../../messages'
import type { FieldResult, LearnedAnswer } from '../../records'
import type { TypedAnswer } from '../../stores/formAnswers'
import { profileStore } from '../../stores/profile'

/** What of a form's field decides how it is asked, and for what its answer holds. */
type Question = Pick<
  FieldResult,
  'label' | 'fieldType' | 'options' | 'intent' | 'key' | 'country' | 'currency' | 'company' | 'statement'
>

/** The one consent that may hold for other forms, if he says so. */
export const isConsent = (intent: string): boolean => intent === 'recruitment_data_consent'

const numberWords = /licen[sc]|certif|regist|n[uú]mero|number|n[º°]|#|carteira/i
/** A number that goes with what his profile lists is the same for every employer: "RN license number". */
export function isListed({ label, fieldType }: Pick<Question, 'label' | 'fieldType'>): boolean {
  if (fieldType !== 'text' || !numberWords.test(label)) return false
  const wordsOf = (text: string) => text.toLowerCase().match(/[\p{L}\d]{2,}/gu) ?? []
  const asked = new Set(wordsOf(label))
  return profileStore.profile.certifications.some((entry) => wordsOf(entry).some((word) => asked.has(word)))
}

export const choicesOf = (options: readonly string[]): string[] => [
  ...new Set(options.map((option) => option.trim()).filter(Boolean)),
]

/** The options that a value names, joined by commas. Those may stand in an option, too: "Yes, with a visa" is one. */
export function picked(options: readonly string[], value: string): string[] {
  const longestFirst = [...options].sort((a, b) => b.length - a.length)
  const found = new Set<string>()
  for (let rest = value; rest; ) {
    const option = longestFirst.find((text) => `${rest}, `.startsWith(`${text}, `))
    if (option) found.add(option)
    rest = rest.slice((option ?? rest.split(', ', 1)[0]!).length + 2)
  }
  return options.filter((option) => found.has(option))
}

/** For what time and in which currency pay is asked: the answer's key ends with both. Nothing for other questions. */
export function payHint({ intent, key, currency }: Pick<Question, 'intent' | 'key' | 'currency'>): string {
  if (intent !== 'salary') return ''
  const { payFor } = messages.fields.answer
  const unit = /_(month|week|day|hour)$/.exec(key)?.[1] as keyof typeof payFor | undefined
  return payFor[unit ?? 'year'] + (currency && `, ${currency}`)
}

/** A value as this field can hold it: what it doesn't offer isn't chosen. */
export function fitting({ fieldType, options, statement }: Question, value: string): string {
  const choices = choicesOf(options)
  if (fieldType === 'file') return ''
  if (fieldType === 'checkbox') {
    if (choices.length > 1) return picked(choices, value).join(', ')
    if (statement && /^(no|não)$/i.test(value.trim())) return 'No'
    return /^(yes|sim|true)$/i.test(value.trim()) || choices.includes(value.trim()) ? 'Yes' : ''
  }
  if (!['select', 'radio'].includes(fieldType) || !choices.length) return value
  return choices.find((option) => option.toLowerCase() === value.trim().toLowerCase()) ?? ''
}

/** What is shown of a question where it is answered. */
export const askedOf = ({ label, fieldType, options, intent, statement }: Question) => ({
  label,
  fieldType,
  options,
  intent,
  statement,
})

/** An answer as the program learns it. */
export const learnedFrom = (
  { label, fieldType, intent, country, currency, company, statement, options }: Question,
  { value, remember }: TypedAnswer,
  jobId: string,
): LearnedAnswer => ({
  label,
  fieldType,
  intent,
  value: value.trim(),
  remember: (isConsent(intent) || isListed({ label, fieldType })) && remember,
  country,
  currency,
  company,
  jobId,
  statement,
  options: choicesOf(options),
})
