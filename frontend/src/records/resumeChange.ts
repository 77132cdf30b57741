import { fields, flag, maybe, oneOf, text } from './readers'
import { readEducation, readExperience } from './profile'

const readDates = (value: unknown) => {
  const from = fields(value)
  return { start: text(from.start), end: text(from.end), current: flag(from.current) }
}

/** One difference between a new résumé and the profile. */
export const readResumeChange = (value: unknown) => {
  const from = fields(value)
  return {
    id: text(from.id),
    section: oneOf(from.section, ['experience', 'education', 'skills'] as const, 'basics' as const),
    field: text(from.field),
    kind: oneOf(from.kind, ['added', 'removed'] as const, 'changed' as const),
    company: text(from.company),
    title: text(from.title),
    school: text(from.school),
    language: text(from.language),
    old: text(from.old),
    new: text(from.new),
    note: text(from.note),
    oldDates: maybe(from.oldDates, readDates),
    newDates: maybe(from.newDates, readDates),
    role: maybe(from.role, readExperience),
    education: maybe(from.education, readEducation),
    editable: flag(from.editable),
  }
}
export type ResumeChange = ReturnType<typeof readResumeChange>
