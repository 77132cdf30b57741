// Numbers, dates and plural forms in the way a language writes them.

export type Language = 'en' | 'pt-BR'

export interface PluralForms {
  zero?: string
  one: string
  other: string
}

export function localeOf(language: Language): string {
  return language === 'pt-BR' ? 'pt-BR' : 'en-US'
}

const rules = new Map<Language, Intl.PluralRules>()

function isOne(language: Language, count: number): boolean {
  let rule = rules.get(language)
  if (!rule) rules.set(language, (rule = new Intl.PluralRules(localeOf(language))))
  return rule.select(count) === 'one'
}

/** The number and plural helpers of one language's table. */
export function wording(language: Language) {
  const num = (value: number, options?: Intl.NumberFormatOptions): string =>
    new Intl.NumberFormat(localeOf(language), options).format(value)

  // Zero is settled first: Portuguese rules put 0 into "one", but one writes "0 vagas".
  const plural = (count: number, forms: PluralForms): string => {
    const form = count === 0 ? (forms.zero ?? forms.other) : isOne(language, count) ? forms.one : forms.other
    return form.replaceAll('{n}', () => num(count))
  }
  return { num, plural }
}
