// Numbers, dates and plural forms in the way a language writes them.

export type Language = 'en' | 'pt-BR'

interface PluralForms {
  zero?: string
  one: string
  other: string
}

export function localeOf(language: Language): string {
  return language === 'pt-BR' ? 'pt-BR' : 'en-US'
}

/** Making a formatter takes far longer than using it, and long lists use one in every row. */
function kept<Options, Formatter>(make: new (locale: string, options?: Options) => Formatter) {
  const made = new Map<string, Formatter>()
  return (language: Language, options?: Options): Formatter => {
    const key = language + JSON.stringify(options)
    let formatter = made.get(key)
    if (!formatter) made.set(key, (formatter = new make(localeOf(language), options)))
    return formatter
  }
}
export const numberFormat = kept<Intl.NumberFormatOptions, Intl.NumberFormat>(Intl.NumberFormat)
export const dateFormat = kept<Intl.DateTimeFormatOptions, Intl.DateTimeFormat>(Intl.DateTimeFormat)

const rules = new Map<Language, Intl.PluralRules>()

function isOne(language: Language, count: number): boolean {
  let rule = rules.get(language)
  if (!rule) rules.set(language, (rule = new Intl.PluralRules(localeOf(language))))
  return rule.select(count) === 'one'
}

/** The number and plural helpers of one language's table. */
export function wording(language: Language) {
  const num = (value: number, options?: Intl.NumberFormatOptions): string =>
    numberFormat(language, options).format(value)

  // Zero is settled first: Portuguese rules put 0 into "one", but one writes "0 vagas".
  const plural = (count: number, forms: PluralForms): string => {
    const form = count === 0 ? (forms.zero ?? forms.other) : isOne(language, count) ? forms.one : forms.other
    return form.replaceAll('{n}', () => num(count))
  }
  return { num, plural }
}
