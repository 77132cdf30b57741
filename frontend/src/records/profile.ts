import { fields, filled, flag, list, nonZero, num, oneOf, text, texts } from './readers'

/*
 * The candidate's profile as the interface edits it. Members always stand in this order: drafts and
 * saved copies are compared by their JSON text.
 */

export const readLink = (value: unknown) => {
  const from = fields(value)
  return { label: text(from.label), url: text(from.url) }
}

export const readExperience = (value: unknown) => {
  const from = fields(value)
  return {
    id: text(from.id),
    companyId: text(from.companyId),
    company: text(from.company),
    title: text(from.title),
    location: text(from.location),
    start: text(from.start),
    end: text(from.end),
    current: flag(from.current),
    highlights: texts(from.highlights),
    skills: texts(from.skills),
  }
}

export const readEducation = (value: unknown) => {
  const from = fields(value)
  return {
    school: text(from.school),
    degree: text(from.degree),
    field: text(from.field),
    start: text(from.start),
    end: text(from.end),
  }
}

export const readSpokenLanguage = (value: unknown) => {
  const from = fields(value)
  return { name: text(from.name), level: text(from.level) }
}

export const readProfileAnswer = (value: unknown) => {
  const from = fields(value)
  return {
    key: text(from.key),
    question: text(from.question),
    answer: text(from.answer),
    optional: flag(from.optional),
    derived: flag(from.derived),
  }
}

const readBasics = (value: unknown) => {
  const from = fields(value)
  return {
    name: text(from.name),
    email: text(from.email),
    phone: text(from.phone),
    location: text(from.location),
    headline: text(from.headline),
    summary: text(from.summary),
    links: list(from.links, readLink),
  }
}

const readPreferences = (value: unknown) => {
  const from = fields(value)
  return {
    targetRoles: texts(from.targetRoles),
    seniority: typeof from.seniority === 'string' ? [from.seniority].filter(Boolean) : texts(from.seniority),
    locations: texts(from.locations),
    workMode: filled(from.workMode, 'any'),
    salaryMin: num(from.salaryMin),
    salaryCurrency: filled(from.salaryCurrency, 'USD'),
    workAuthorization: text(from.workAuthorization),
    needsSponsorship: flag(from.needsSponsorship),
    noticePeriod: text(from.noticePeriod),
    dealbreakers: text(from.dealbreakers),
    excludedCompanies: texts(from.excludedCompanies),
    aboutMe: text(from.aboutMe),
    pcd: oneOf(from.pcd, ['yes', 'no'] as const, ''),
  }
}

const readAutomation = (value: unknown) => {
  const from = fields(value)
  return {
    dailyApplyCap: nonZero(from.dailyApplyCap, 10),
    approvalMode: filled(from.approvalMode, 'review_batch'),
    autoThreshold: nonZero(from.autoThreshold, 75),
    outreachEnabled: flag(from.outreachEnabled),
    outreachDailyCap: nonZero(from.outreachDailyCap, 15),
    mode: oneOf(from.mode, ['auto'] as const, 'companion' as const),
    companyLimit: from.companyLimit === 2 ? 2 : 1,
  }
}

export const readProfile = (value: unknown) => {
  const from = fields(value)
  return {
    version: nonZero(from.version, 1),
    basics: readBasics(from.basics),
    experience: list(from.experience, readExperience),
    education: list(from.education, readEducation),
    skills: texts(from.skills),
    languages: list(from.languages, readSpokenLanguage),
    certifications: texts(from.certifications),
    preferences: readPreferences(from.preferences),
    answers: list(from.answers, readProfileAnswer),
    automation: readAutomation(from.automation),
  }
}

export type Link = ReturnType<typeof readLink>
export type Experience = ReturnType<typeof readExperience>
export type Education = ReturnType<typeof readEducation>
export type SpokenLanguage = ReturnType<typeof readSpokenLanguage>
export type ProfileAnswer = ReturnType<typeof readProfileAnswer>
export type Profile = ReturnType<typeof readProfile>
export type Automation = Profile['automation']
export type Preferences = Profile['preferences']

/** Something missing or weak in the profile; `field` is a path such as "experience[2].highlights". */
export const readProfileGap = (value: unknown) => {
  const from = fields(value)
  return { id: text(from.id), field: text(from.field), issue: text(from.issue), suggestion: text(from.suggestion) }
}
export type ProfileGap = ReturnType<typeof readProfileGap>
export const readProfileGaps = (value: unknown) => list(value, readProfileGap)

/** A profile with nothing in it yet. */
export const newProfile = (): Profile => readProfile({})
export const newExperience = (): Experience => readExperience({})
export const newEducation = (): Education => readEducation({})

const isBlank = (value: string) => value.trim() === ''
const withoutBlanks = (values: readonly string[]) => values.map((value) => value.trim()).filter(Boolean)

/** Rows of a list that say nothing yet; they stay on the page and aren't sent. */
export const rowIsEmpty = {
  links: (link: Link) => isBlank(link.label) && isBlank(link.url),
  experience: (entry: Experience) =>
    isBlank(entry.company) && isBlank(entry.title) && withoutBlanks(entry.highlights).length === 0,
  education: (entry: Education) => isBlank(entry.school) && isBlank(entry.degree),
  languages: (language: SpokenLanguage) => isBlank(language.name),
  answers: (answer: ProfileAnswer) => isBlank(answer.question),
}

function whole(value: unknown, least: number, most: number, fallback: number): number {
  return typeof value === 'number' && Number.isFinite(value)
    ? Math.min(most, Math.max(least, Math.round(value)))
    : fallback
}

/** The copy that is sent to the program: empty rows are dropped, numbers lie in their limits. */
export function cleanedProfile(profile: Profile): Profile {
  const clean = readProfile(JSON.parse(JSON.stringify(profile)))
  const { basics, preferences, automation } = clean
  const filledRows = <T>(rows: T[], isEmpty: (row: T) => boolean) => rows.filter((row) => !isEmpty(row))
  basics.links = filledRows(basics.links, rowIsEmpty.links)
  clean.experience = filledRows(clean.experience, rowIsEmpty.experience).map((entry) => ({
    ...entry,
    end: entry.current ? '' : entry.end,
    highlights: withoutBlanks(entry.highlights),
    skills: withoutBlanks(entry.skills),
  }))
  clean.education = filledRows(clean.education, rowIsEmpty.education)
  clean.languages = filledRows(clean.languages, rowIsEmpty.languages)
  clean.answers = filledRows(clean.answers, rowIsEmpty.answers)
  clean.skills = withoutBlanks(clean.skills)
  clean.certifications = withoutBlanks(clean.certifications)
  preferences.targetRoles = withoutBlanks(preferences.targetRoles)
  preferences.locations = withoutBlanks(preferences.locations)
  preferences.excludedCompanies = withoutBlanks(preferences.excludedCompanies)
  preferences.salaryMin = whole(profile.preferences.salaryMin, 0, 100_000_000, 0)
  automation.dailyApplyCap = whole(profile.automation.dailyApplyCap, 1, 100, 10)
  automation.autoThreshold = whole(profile.automation.autoThreshold, 50, 100, 75)
  automation.outreachDailyCap = whole(profile.automation.outreachDailyCap, 1, 30, 15)
  automation.companyLimit = whole(profile.automation.companyLimit, 1, 2, 1) === 2 ? 2 : 1
  return clean
}
