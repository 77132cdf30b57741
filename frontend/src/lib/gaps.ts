import { messages } from '../messages'
import type { ImportResult, Profile, ProfileGap, ResumeChange } from '../records'
import { capitalised } from './labels'

/** A field of the profile: "experience[2].highlights" and "experience.2.highlights" are the same. */
interface ProfilePath {
  root: string
  index: number | null
  rest: string
}

export function parsePath(path: string): ProfilePath {
  const found = /^(\w+)(?:\[(\d+)\]|\.(\d+)(?=\.|$))?(?:\.(.+))?$/.exec(path.trim())
  if (!found) return { root: path.trim(), index: null, rest: '' }
  const index = found[2] ?? found[3]
  return { root: found[1]!, index: index === undefined ? null : Number(index), rest: found[4] ?? '' }
}

/** The section of the profile screens that holds the field. */
export function sectionOf(path: string): string {
  const { root, index, rest } = parsePath(path)
  if (root === 'basics') return rest.startsWith('links') ? 'links' : 'basics'
  if ((root === 'experience' || root === 'education') && index !== null) return `${root}-${index}`
  return root
}

/** "targetRoles" reads "Target roles" where the language has no name of its own for it. */
export function fieldLabel(name: string): string {
  const names = messages.profile.gap.fields
  if (Object.hasOwn(names, name)) return names[name]!
  const words = name
    .replace(/([a-z\d])([A-Z])/g, '$1 $2')
    .replace(/\[[^\]]*\]/g, '')
    .replace(/[._]+/g, ' ')
    .trim()
    .toLowerCase()
  return capitalised(words)
}

export function gapLabel(path: string, profile: Profile): string {
  const texts = messages.profile.gap
  const { root, index, rest } = parsePath(path)
  const within = (where: string) => (rest ? texts.in(fieldLabel(rest), where) : where)
  if (root === 'experience' && index !== null) {
    const { title = '', company = '' } = profile.experience[index] ?? {}
    return within(title && company ? texts.roleAt(title, company) : title || company || texts.role(index + 1))
  }
  if (root === 'education' && index !== null) {
    return within(profile.education[index]?.school || texts.education(index + 1))
  }
  if (root === 'basics') return rest ? fieldLabel(rest) : texts.basics
  return rest ? `${fieldLabel(root)} · ${fieldLabel(rest)}` : fieldLabel(root)
}

/** The gaps by area, areas in the order in which they first appear. */
export function groupGaps<Gap extends ProfileGap>(
  gaps: readonly Gap[],
): { section: string; label: string; gaps: Gap[] }[] {
  const groups = new Map<string, Gap[]>()
  for (const gap of gaps) {
    const section = sectionOf(gap.field).replace(/-\d+$/, '')
    groups.set(section, [...(groups.get(section) ?? []), gap])
  }
  return [...groups].map(([section, members]) => ({
    section,
    label: section === 'basics' ? messages.profile.gap.basics : fieldLabel(section),
    gaps: members,
  }))
}

/** One line on everything that an import brought. */
export function importSummary(added: ImportResult['added'], changes: readonly ResumeChange[] = []): string {
  const texts = messages.profile.added
  const basics = Object.keys(texts.basics) as (keyof typeof texts.basics)[]
  const isBasic = ({ section, field }: ResumeChange) => section === 'basics' && basics.some((name) => name === field)
  const count = (...names: string[]) => changes.filter(({ field }) => names.includes(field)).length
  const counts = { ...added, languages: count('language'), certifications: count('certification') }
  const counted = ['role', 'highlight', 'skill', 'education', 'link', 'language', 'certification']
  const details = changes.filter((change) => !isBasic(change) && !counted.includes(change.field)).length
  const parts = (['roles', 'highlights', 'skills', 'education', 'links', 'languages', 'certifications'] as const)
    .filter((key) => counts[key] > 0)
    .map((key) => texts[key](counts[key]))
    .concat(changes.filter(isBasic).map(({ field }) => texts.basics[field as keyof typeof texts.basics]))
    .concat(details ? texts.details(details) : [])
  return parts.length ? texts.list(parts.join(', ')) : texts.nothing
}
