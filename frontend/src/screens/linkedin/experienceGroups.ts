import { messages } from '../../messages'
import type { Experience, ExperienceEdit } from '../../records'

interface RoleRow {
  key: string
  role: Experience
  /** What is suggested for this role; none when nothing is, or when several edits claim it. */
  edit: ExperienceEdit | null
}
interface CompanyGroup {
  key: string
  company: string
  roles: RoleRow[]
}

const facts = ({ companyId, company, title, location, start, end, current }: Experience) =>
  JSON.stringify([companyId, company, title, location, start, end, current])

const identity = (role: Experience) => (role.id ? JSON.stringify([role.id, role.companyId]) : facts(role))

function isSame(one: Experience, other: Experience): boolean {
  if (one.id || other.id) return one.id === other.id && one.companyId === other.companyId
  return facts(one) === facts(other)
}

/** The positions of the LinkedIn profile by company, each with its suggestion, and whether an edit found no position. */
export function groupExperience(
  roles: readonly Experience[],
  edits: readonly ExperienceEdit[],
): { groups: CompanyGroup[]; unmatched: boolean } {
  const claims = new Map<number, ExperienceEdit[]>()
  let unmatched = false
  for (const edit of edits) {
    const places =
      edit.target && edit.experienceId ? roles.flatMap((role, i) => (isSame(role, edit.target!) ? i : [])) : []
    if (places.length === 1) claims.set(places[0]!, [...(claims.get(places[0]!) ?? []), edit])
    else unmatched = true
  }
  const seen = new Map<string, number>()
  const groups = new Map<string, CompanyGroup>()
  roles.forEach((role, i) => {
    const same = identity(role)
    const before = seen.get(same) ?? 0
    seen.set(same, before + 1)
    const key = `${same}:${before}`
    const claimed = claims.get(i) ?? []
    if (claimed.length > 1) unmatched = true
    const groupKey = role.companyId ? `company:${role.companyId}` : key
    const group = groups.get(groupKey) ?? { key: groupKey, company: role.company, roles: [] }
    group.roles.push({ key, role, edit: claimed.length === 1 ? claimed[0]! : null })
    groups.set(groupKey, group)
  })
  return { groups: [...groups.values()], unmatched }
}

/** Under which name the change of a position is marked as done. */
export const roleKey = (id: string): string => `exp:${id}`

/** Where a suggestion has its facts from. */
export function sourceName(source: string): string {
  const { sources } = messages.linkedInProfile
  return sources[source as keyof typeof sources] ?? source
}
