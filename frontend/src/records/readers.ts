/**
 * Readers: every answer of the program passes through them before a store or a screen sees it, so
 * that each field is there and of its type, whatever an older or newer program sent.
 */

export type Fields = Record<string, unknown>

/** The members of an object; of anything else, none. */
export function fields(value: unknown): Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as Fields) : {}
}

export const text = (value: unknown, fallback = ''): string => (typeof value === 'string' ? value : fallback)

/** A text, with the fallback for an empty one too. */
export const filled = (value: unknown, fallback: string): string => text(value) || fallback

export const num = (value: unknown, fallback = 0): number =>
  typeof value === 'number' && Number.isFinite(value) ? value : fallback

/** A number, with the fallback for 0 too. */
export const nonZero = (value: unknown, fallback: number): number => num(value) || fallback

export const positive = (value: unknown): number => Math.max(0, num(value))

export const flag = (value: unknown): boolean => value === true

/** A flag that is on unless the program says no. */
export const flagUnlessOff = (value: unknown): boolean => value !== false

export const list = <T>(value: unknown, read: (item: unknown) => T): T[] =>
  Array.isArray(value) ? value.map((item) => read(item)) : []

export const texts = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((item): item is string => typeof item === 'string') : []

/** The value when it is one of the listed texts, else the fallback. */
export const oneOf = <V extends string, F>(value: unknown, values: readonly V[], fallback: F): V | F =>
  values.includes(value as V) ? (value as V) : fallback

/** The record, or none when the program sent no object. */
export const maybe = <T>(value: unknown, read: (item: unknown) => T): T | null =>
  typeof value === 'object' && value !== null ? read(value) : null

export const maybeText = (value: unknown): string | null => text(value) || null

export const maybeNum = (value: unknown): number | null =>
  typeof value === 'number' && Number.isFinite(value) ? value : null

/** A time stamp; the program's zero time (year 1) is empty. */
export const stamp = (value: unknown): string => (text(value).startsWith('0001-') ? '' : text(value))

/** One number for each listed key. */
export function counts<K extends string>(value: unknown, keys: readonly K[]): Record<K, number> {
  const from = fields(value)
  return Object.fromEntries(keys.map((key) => [key, num(from[key])])) as Record<K, number>
}
