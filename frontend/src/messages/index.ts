import { reactive } from 'vue'
import { en } from './en'
import { dateFormat, localeOf, type Language, writeNumber } from './format'
import { ptBR } from './pt-BR'

export type { Language } from './format'
type Messages = typeof en

/** A sentence that ends with a name such as "Acme Ltda." has one full stop. */
function punctuated<Table>(table: Table): Table {
  if (typeof table === 'function') {
    const once = (...values: unknown[]) => {
      const text: unknown = table(...values)
      return typeof text === 'string' ? text.replace(/(?<!\.)\.\.(?!\.)/g, '.') : text
    }
    return Object.defineProperty(once, 'length', { value: table.length }) as Table
  }
  if (typeof table !== 'object' || table === null || Array.isArray(table)) return table
  return Object.fromEntries(Object.entries(table).map(([key, value]) => [key, punctuated<unknown>(value)])) as Table
}

export const messageTables: Record<Language, Messages> = { en: punctuated(en), 'pt-BR': punctuated(ptBR) }

/** The languages offered, each named in its own language. */
export const languageOptions: { id: Language; label: string }[] = [
  { id: 'en', label: 'English' },
  { id: 'pt-BR', label: 'Português (Brasil)' },
]

export const languageStore = reactive({ id: 'en' as Language })

export function currentLanguage(): Language {
  return languageStore.id
}

function table(): Messages {
  return messageTables[languageStore.id]
}

/**
 * Every text of the interface, in the current language. Reading one subscribes the reader:
 * a change of language redraws it. Never keep a text in a constant of a module.
 */
export const messages: Messages = new Proxy({} as Messages, {
  get: (_, key) => Reflect.get(table(), key),
  has: (_, key) => Reflect.has(table(), key),
  ownKeys: () => Reflect.ownKeys(table()),
  getOwnPropertyDescriptor: (_, key) => {
    const found = Reflect.getOwnPropertyDescriptor(table(), key)
    return found && { ...found, configurable: true }
  },
})

/** "pt", "pt_PT" and "PT-br" are Portuguese, everything else is English. */
export function normalizeLanguage(text: string): Language {
  return /^pt(?![a-z0-9])/i.test(text.trim()) ? 'pt-BR' : 'en'
}

export function intlLocale(): string {
  return localeOf(languageStore.id)
}

export function formatNumber(value: number, options?: Intl.NumberFormatOptions): string {
  return writeNumber(languageStore.id, value, options)
}

/** Empty for what is missing or is no date, never the platform's "Invalid Date". */
export function formatDateTime(
  value: string | number | Date | null | undefined,
  options?: Intl.DateTimeFormatOptions,
): string {
  if (value === null || value === undefined || value === '') return ''
  const date = new Date(value)
  return Number.isNaN(date.getTime()) ? '' : dateFormat(languageStore.id, options).format(date)
}
