import { messages } from '../messages'
import type { ResumeChange } from '../records'
import { dateRange } from './times'

interface Explained {
  text: string
  /** Shown under the sentence. */
  quote?: string
  /** The old and the new text stand side by side. */
  compare?: boolean
}

const isLong = (text: string) => text.length > 60

/** Shown as a block rather than within a line. */
export const isLongChange = (change: ResumeChange): boolean =>
  change.field === 'summary' || change.field === 'highlight' || isLong(change.new)

const range = (dates: ResumeChange['oldDates']) => (dates ? dateRange(dates.start, dates.end, dates.current) : '')

/** A difference between a new résumé and the profile, as a sentence. */
export function explainChange(change: ResumeChange): Explained {
  const { field, kind, school, title, old, new: fresh } = change
  const say = messages.resumeReview.explain
  const where = change.company || title
  const isAdded = kind === 'added'
  const isRemoved = kind === 'removed'
  const detail = (texts: typeof say.email) =>
    isAdded ? texts.added(fresh) : isRemoved ? texts.removed(old) : texts.changed(old, fresh)

  switch (field) {
    case 'name':
      return { text: isAdded ? say.name.added(fresh) : say.name.changed(old, fresh) }
    case 'location':
      if (change.section !== 'experience') return { text: detail(say.location) }
      if (isAdded) return { text: say.roleLocation.added(where, fresh) }
      if (isRemoved) return { text: say.roleLocation.removed(where, old) }
      return { text: say.roleLocation.changed(where, old, fresh) }
    case 'email':
    case 'phone':
      return { text: detail(say[field]) }
    case 'headline':
    case 'summary':
      return isAdded
        ? { text: say[field].added, quote: fresh }
        : { text: say[field].changed, quote: fresh, compare: true }
    case 'link':
    case 'skill':
    case 'certification':
      return { text: isRemoved ? say[field].removed(old) : say[field].added(fresh) }
    case 'role': {
      const role = change.role ?? change
      const name =
        role.title && role.company ? messages.profile.gap.roleAt(role.title, role.company) : role.title || role.company
      const dates = change.role ?? change.newDates
      return {
        text: isRemoved
          ? say.role.removed(name)
          : say.role.added(name, dates ? dateRange(dates.start, dates.end, dates.current) : ''),
      }
    }
    case 'company':
      return { text: isAdded ? say.company.added(title, fresh) : say.company.changed(title, old, fresh) }
    case 'title':
      return { text: isAdded ? say.title.added(where, fresh) : say.title.changed(where, old, fresh) }
    case 'dates': {
      const [texts, of] = change.section === 'education' ? [say.eduDates, school] : [say.dates, where]
      const now = range(change.newDates)
      return { text: isAdded ? texts.added(of, now) : texts.changed(of, range(change.oldDates), now) }
    }
    case 'highlight':
      if (isAdded) return { text: say.highlight.added(where), quote: fresh }
      if (isRemoved) return { text: say.highlight.removed(where), quote: old }
      return { text: say.highlight.changed(where), quote: fresh, compare: true }
    case 'roleSkill':
      return { text: isRemoved ? say.roleSkill.removed(where, old) : say.roleSkill.added(where, fresh) }
    case 'education': {
      const entry = change.education
      const name = entry ? [entry.degree, entry.school].filter(Boolean).join(' · ') : school
      return { text: isRemoved ? say.education.removed(name) : say.education.added(name) }
    }
    case 'school':
      return { text: say.school.changed(old, fresh) }
    case 'degree':
    case 'field':
      if (isAdded) return { text: say[field].added(school, fresh) }
      if (isRemoved) return { text: say[field].removed(school, old) }
      return { text: say[field].changed(school, old, fresh), compare: isLong(old) || isLong(fresh) }
    case 'language':
      return { text: isRemoved ? say.language.removed(old) : say.language.added(fresh, change.note) }
    case 'languageLevel':
      return {
        text: isAdded
          ? say.languageLevel.added(change.language, fresh)
          : say.languageLevel.changed(change.language, old, fresh),
      }
    default:
      return { text: say.other, quote: fresh || old }
  }
}
