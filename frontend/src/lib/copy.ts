/** A plain, deep copy: what is sent or compared is never the live object that the page edits. */
export const copyOf = <T>(value: T): T => JSON.parse(JSON.stringify(value)) as T

export const sameJson = (a: unknown, b: unknown): boolean => JSON.stringify(a) === JSON.stringify(b)
