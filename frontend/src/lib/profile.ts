import type { Experience, Profile, ProfileAnswer } from '../records'

const folded = (text: string) => text.trim().toLowerCase()

/** The companies of the roles that the candidate holds now. */
export const currentEmployers = (profile: Profile): string[] => [
  ...new Set(
    profile.experience
      .filter((entry) => entry.current)
      .map((entry) => entry.company.trim())
      .filter(Boolean),
  ),
]

/**
 * For each entry of `a` its place in `b`: entries that are the same first, then those with the same title
 * and company. None unless every entry finds its own.
 */
export function matchExperience(a: readonly Experience[], b: readonly Experience[]): number[] | null {
  if (a.length !== b.length) return null
  const places: (number | undefined)[] = a.map(() => undefined)
  const taken = new Set<number>()
  const match = (keyOf: (entry: Experience) => string) => {
    const keys = b.map(keyOf)
    a.forEach((entry, i) => {
      if (places[i] !== undefined) return
      const key = keyOf(entry)
      const place = keys.findIndex((other, j) => other === key && !taken.has(j))
      if (place < 0) return
      places[i] = place
      taken.add(place)
    })
  }
  match((entry) => JSON.stringify(entry))
  match((entry) => `${folded(entry.title)}\n${folded(entry.company)}`)
  return places.every((place) => place !== undefined) ? (places as number[]) : null
}

/** The current answers in their order, each replaced by the incoming one of its key, then the new ones. */
export function mergeAnswers(current: readonly ProfileAnswer[], incoming: readonly ProfileAnswer[]): ProfileAnswer[] {
  const byKey = new Map(incoming.map((answer) => [answer.key, answer]))
  const known = new Set(current.map((answer) => answer.key))
  return [
    ...current.map((answer) => byKey.get(answer.key) ?? answer),
    ...incoming.filter((answer) => !known.has(answer.key)),
  ]
}

/** Under this key the program remembers that a question is never to be asked again. */
export const questionKey = (question: string): string => `q:${folded(question)}`

/** Two boxes "I agree" of one form may speak of different things. */
export const fieldKey = (field: { fieldType: string; label: string; statement?: string }): string =>
  [field.fieldType, field.label, ...(field.statement ? [field.statement] : [])].join('\0')

/** As one says it: some résumés have the whole name in capitals. */
export function firstName({ basics }: Pick<Profile, 'basics'>): string {
  const first = basics.name.trim().split(/\s+/)[0] ?? ''
  const isLoud = first.length > 2 && basics.name === basics.name.toLocaleUpperCase()
  return isLoud ? first[0] + first.slice(1).toLocaleLowerCase() : first
}
