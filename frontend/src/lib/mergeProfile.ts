import { type Profile, rowIsEmpty } from '../records'
import { copyOf, sameJson } from './copy'

type Row = Record<string, unknown>

/** White space around and between words, and blank entries of lists, which the program drops. */
const tidied = (value: unknown): unknown =>
  JSON.parse(JSON.stringify(value), (_, member: unknown) => {
    if (typeof member === 'string') return member.replace(/\s+/g, ' ').trim()
    return Array.isArray(member) ? member.filter((entry) => entry !== '') : member
  })
const sameMeaning = (a: unknown, b: unknown) => sameJson(a, b) || sameJson(tidied(a), tidied(b))

const isTexts = (value: unknown): value is string[] =>
  Array.isArray(value) && value.every((entry) => typeof entry === 'string')

/** Entries that the program added or took out since `sent`, in a list that the user has changed as well. */
const textsWithChanges = (edited: string[], sent: string[], answered: string[]): string[] => [
  ...edited.filter((entry) => answered.includes(entry) || !sent.includes(entry)),
  ...answered.filter((entry) => !sent.includes(entry) && !edited.includes(entry)),
]

/** What the program changed in one record, except where the user did since `before`: that is his. */
function withChanges<T extends object>(before: T | undefined, edited: T, sent: T, answered: T): T {
  const merged = { ...edited }
  for (const key of Object.keys(answered) as (keyof T)[]) {
    const typed = before ? !sameJson(edited[key], before[key]) : !!edited[key] && !sameJson(edited[key], [])
    if (sameMeaning(answered[key], sent[key])) continue
    const [mine, old, its] = [edited[key], sent[key], answered[key]]
    if (!typed) merged[key] = its
    else if (isTexts(mine) && isTexts(old) && isTexts(its)) merged[key] = textsWithChanges(mine, old, its) as T[keyof T]
  }
  return merged
}

/** By this a row is known again, from the surest to the weakest. */
const names: ((row: Row) => unknown)[] = [
  (row) => JSON.stringify(tidied(row)),
  (row) => row.id || row.key,
  (row) =>
    [row.title, row.company, row.school, row.degree, row.name, row.url]
      .map((part) => part && tidied(part))
      .join('\n')
      .toLowerCase()
      .trim(),
]

/** For each row of `a` its place in `b`, -1 where it has none. Lists of one length are alike in their order, too. */
function placesIn(a: readonly Row[], b: readonly Row[]): number[] {
  const places = a.map(() => -1)
  const taken = new Set<number>()
  const take = (i: number, place: number) => {
    places[i] = place
    taken.add(place)
  }
  for (const nameOf of names) {
    a.forEach((row, i) => {
      const name = places[i]! < 0 && nameOf(row)
      const place = name ? b.findIndex((other, j) => !taken.has(j) && nameOf(other) === name) : -1
      if (place >= 0) take(i, place)
    })
  }
  if (a.length === b.length) a.forEach((_, i) => places[i]! < 0 && !taken.has(i) && take(i, i))
  return places
}

interface Versions<T> {
  /** As the user last saw it saved. */
  before: T
  /** As it stands on the page. */
  edited: T
  /** What the program began with, */
  sent: T
  /** and what it made of that. */
  answered: T
}

/**
 * The same for a list of records. The rows of the page stay in their order, and none goes away under the user's
 * hands (`keep`): the program drops a link that has only its label, or that equals another one for a moment.
 */
function rowsWithChanges<T extends Row>(
  { before, edited, sent, answered }: Versions<T[]>,
  isEmpty: (row: T) => boolean,
  keep: boolean,
): T[] {
  const filled = edited.filter((row) => !isEmpty(row))
  const inSent = placesIn(filled, sent)
  const inBefore = placesIn(filled, before)
  const inAnswer = placesIn(sent, answered)

  const used = new Set<number>()
  const merge = (row: T): { row: T; place: number } | null => {
    const i = filled.indexOf(row)
    const place = i < 0 || inSent[i]! < 0 ? -1 : inAnswer[inSent[i]!]!
    const old = before[inBefore[i] ?? -1]
    if (place >= 0) {
      used.add(place)
      return { row: withChanges(old, row, sent[inSent[i]!]!, answered[place]!), place }
    }
    const isGone = inSent[i] !== undefined && inSent[i]! >= 0
    return isGone && !keep && old && sameJson(old, row) ? null : { row, place: answered.length }
  }
  const rows = edited.map(merge).filter((entry) => entry !== null)
  // Rows that the user removed meanwhile don't come back.
  const removed = new Set(sent.map((_, i) => (inSent.includes(i) ? -1 : inAnswer[i]!)))
  const added = answered
    .map((row, place) => ({ row, place }))
    .filter(({ place }) => !used.has(place) && !removed.has(place))
  if (keep) return [...rows, ...added].map(({ row }) => row)
  return [...rows, ...added].sort((a, b) => a.place - b.place).map(({ row }) => row)
}

/**
 * The profile on the page with what the program changed in it. After an automatic save (`keep`) every row that stands
 * on the page stays there; an import may also take rows away and sort them.
 */
export function withAnswer(versions: Versions<Profile>, keep: boolean): Profile {
  const { before, edited, sent, answered } = versions
  const part = <T>(pick: (profile: Profile) => T): Versions<T> => ({
    before: pick(before),
    edited: pick(edited),
    sent: pick(sent),
    answered: pick(answered),
  })
  const record = <T extends object>(pick: (profile: Profile) => T): T => {
    const of = part(pick)
    return withChanges(of.before, of.edited, of.sent, of.answered)
  }
  const rows = <K extends 'experience' | 'education' | 'languages' | 'answers'>(key: K) =>
    rowsWithChanges<Row>(
      part((profile) => profile[key] as Row[]),
      rowIsEmpty[key] as (row: Row) => boolean,
      keep,
    ) as Profile[K]

  const { version, skills, certifications } = record((profile) => profile)
  const { links, ...basics } = record((profile) => profile.basics)
  void links
  return copyOf({
    version,
    basics: {
      ...basics,
      links: rowsWithChanges(
        part((profile) => profile.basics.links),
        rowIsEmpty.links,
        keep,
      ),
    },
    experience: rows('experience'),
    education: rows('education'),
    skills,
    languages: rows('languages'),
    certifications,
    preferences: record((profile) => profile.preferences),
    answers: rows('answers'),
    automation: record((profile) => profile.automation),
  })
}
