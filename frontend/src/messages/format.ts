// Numbers, dates and plural forms in the way a language writes them.

export type Language = 'en' | 'pt-BR'

interface PluralForms {
  zero?: string
  one: string
  other: string
}

/** The desktop writes 6 January as 6/1; Portuguese always does. */
export const dayFirst = (language: Language): boolean => language === 'pt-BR' || globalThis.quillon?.dayFirst === true

export function localeOf(language: Language): string {
  return language === 'pt-BR' ? 'pt-BR' : dayFirst(language) ? 'en-GB' : 'en-US'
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
const numberFormat = kept<Intl.NumberFormatOptions, Intl.NumberFormat>(Intl.NumberFormat)
export const dateFormat = kept<Intl.DateTimeFormatOptions, Intl.DateTimeFormat>(Intl.DateTimeFormat)

/** Whole numbers are written here: the first formatter of all takes 8 ms, in which the first screen waits. */
export function writeNumber(language: Language, value: number, options?: Intl.NumberFormatOptions): string {
  if (options || !Number.isSafeInteger(value)) return numberFormat(language, options).format(value)
  return String(value).replace(/\B(?=(\d{3})+$)/g, language === 'pt-BR' ? '.' : ',')
}

/** Portuguese says "1,5 hora". */
function isOne(language: Language, count: number): boolean {
  const size = Math.abs(count)
  return language === 'pt-BR' ? size < 2 : size === 1
}

/** The number and plural helpers of one language's table. */
export function wording(language: Language) {
  const num = (value: number, options?: Intl.NumberFormatOptions): string =>
    writeNumber(language, value, options)

  // Zero is settled first: Portuguese rules put 0 into "one", but one writes "0 vagas".
  const plural = (count: number, forms: PluralForms): string => {
    const form = count === 0 ? (forms.zero ?? forms.other) : isOne(language, count) ? forms.one : forms.other
    return form.replaceAll('{n}', () => num(count))
  }
  return { num, plural }
}
