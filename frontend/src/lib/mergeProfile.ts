import { type Profile, rowIsEmpty } from '../records'
import { copyOf, sameJson } from './copy'
import { matchExperience } from './profile'

type Row = Record<string, unknown>

/** What the program changed in one record, on top of the record as it was edited. */
function withChanges<T extends object>(edited: T, sent: T, answered: T): T {
  const merged = { ...edited }
  for (const key of Object.keys(answered) as (keyof T)[]) {
    if (!sameJson(answered[key], sent[key])) merged[key] = answered[key]
  }
  return merged
}

/** Some rows have a name of their own, which stays when the program changes them. */
const nameOf = (row: Row) => row.id || row.key

/** The same for a list of records. Rows that are still empty weren't sent; they keep their place. */
function rowsWithChanges<T extends Row>(edited: T[], sent: T[], answered: T[], isEmpty: (row: T) => boolean): T[] {
  const filled = edited.filter((row) => !isEmpty(row))
  if (answered.length !== sent.length || filled.length !== sent.length) {
    // Rows came or went. Those that the program kept stay as they were edited; new and empty ones go to the end.
    const isKept = (old: T, row: T) => (nameOf(old) ? nameOf(old) === nameOf(row) : sameJson(old, row))
    const rows = answered.map((row) => {
      const place = filled.length < sent.length ? -1 : sent.findIndex((old) => isKept(old, row))
      return place < 0 ? row : withChanges(filled[place]!, sent[place]!, row)
    })
    return [...rows, ...filled.slice(sent.length), ...edited.filter(isEmpty)]
  }
  let next = 0
  return edited.map((row) => {
    if (isEmpty(row)) return row
    const i = next++
    return withChanges(row, sent[i]!, answered[i]!)
  })
}

/**
 * The profile as it stood on the page when a save began (`edited`), with what the program changed in it:
 * the difference between the cleaned copy that was `sent` and what was `answered`.
 */
export function withAnswer(edited: Profile, sent: Profile, answered: Profile): Profile {
  const places = matchExperience(sent.experience, answered.experience)
  const experience = places ? places.map((place) => answered.experience[place]!) : answered.experience
  const rows = <K extends 'experience' | 'education' | 'languages' | 'answers'>(key: K, from: Profile[K]) =>
    rowsWithChanges<Row>(
      edited[key] as Row[],
      sent[key] as Row[],
      from as Row[],
      rowIsEmpty[key] as (row: Row) => boolean,
    ) as Profile[K]

  const merged = copyOf(edited)
  for (const key of ['version', 'skills', 'certifications'] as const) {
    if (!sameJson(answered[key], sent[key])) Object.assign(merged, { [key]: answered[key] })
  }
  merged.preferences = withChanges(merged.preferences, sent.preferences, answered.preferences)
  merged.automation = withChanges(merged.automation, sent.automation, answered.automation)
  merged.basics = {
    ...withChanges(merged.basics, sent.basics, answered.basics),
    links: sameJson(answered.basics.links, sent.basics.links)
      ? merged.basics.links
      : rowsWithChanges(edited.basics.links, sent.basics.links, answered.basics.links, rowIsEmpty.links),
  }
  if (!sameJson(experience, sent.experience)) merged.experience = rows('experience', experience)
  for (const key of ['education', 'languages', 'answers'] as const) {
    if (!sameJson(answered[key], sent[key])) Object.assign(merged, { [key]: rows(key, answered[key]) })
  }
  return merged
}
