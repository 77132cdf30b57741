import { describe, expect, it } from 'vitest'
import * as records from '.'

const { cleanedProfile, newProfile, readJobView, readProfile, readSettings } = records

describe('readers', () => {
  const readers = Object.entries(records).filter(([name]) => name.startsWith('read')) as [
    string,
    (value: unknown) => unknown,
  ][]

  it.each(readers)('%s makes a whole record of whatever was sent', (_, read) => {
    const holes = (value: unknown, path = ''): string[] => {
      if (value === undefined || Number.isNaN(value)) return [path]
      if (typeof value !== 'object' || value === null) return []
      return Object.entries(value).flatMap(([key, member]) => holes(member, `${path}.${key}`))
    }
    const wrong = {
      status: 7,
      score: 'high',
      items: 'none',
      fields: [null, 3],
      basics: [],
      counts: null,
      id: {},
      user: 5,
    }
    for (const sent of [null, undefined, 'text', 12, [], {}, wrong]) expect(holes(read(sent))).toEqual([])
  })

  it('keeps what a job says and replaces what it can’t mean', () => {
    expect(
      readJobView({ score: 0, status: 'resting', setAsideKind: 'moon', compensation: { min: 0, max: 0 } }),
    ).toMatchObject({
      score: 0,
      status: 'new',
      setAsideKind: 'other',
      compensation: null,
    })
    expect(readJobView({}).score).toBeNull()
  })

  it('reads settings with their defaults, and a score limit of 0 as 0', () => {
    expect(readSettings({})).toEqual({
      boards: [],
      autoRun: false,
      runEveryHours: 6,
      maxScorePerRun: 200,
      maxTailorPerRun: 10,
      minScoreToTailor: 70,
      aiTriage: true,
      triageExcludeAgencies: false,
    })
    const zeros = readSettings({ minScoreToTailor: 0, maxScorePerRun: 0, runEveryHours: 0, scoreBudgetMode: 'auto' })
    expect(zeros).toMatchObject({ minScoreToTailor: 0, maxScorePerRun: 0, runEveryHours: 6 })
    expect(zeros).not.toHaveProperty('scoreBudgetMode')
  })

  it('gives a board the same members in the same order, however it was sent', () => {
    const board = {
      enabled: true,
      auto: true,
      note: 'x',
      slug: 's',
      source: 'lever',
      found: '',
      company: 'C',
      picked: false,
    }
    expect(JSON.stringify(readSettings({ boards: [board] }).boards)).toBe(
      '[{"source":"lever","slug":"s","company":"C","enabled":true,"auto":true}]',
    )
  })
})

describe('the profile', () => {
  it('reads one seniority as a list, and limits nobody set as their defaults', () => {
    const profile = readProfile({ preferences: { seniority: 'senior', pcd: 'maybe' }, automation: { companyLimit: 3 } })
    expect(profile.preferences).toMatchObject({
      seniority: ['senior'],
      pcd: '',
      workMode: 'any',
      salaryCurrency: 'USD',
    })
    expect(profile.automation).toMatchObject({
      companyLimit: 1,
      dailyApplyCap: 10,
      autoThreshold: 75,
      mode: 'companion',
    })
  })

  it('is sent without empty rows and with numbers in their limits, and stays as it is on the page', () => {
    const profile = newProfile()
    profile.basics.links = [
      { label: ' ', url: '' },
      { label: '', url: 'https://a.example' },
    ]
    profile.experience = [
      { ...records.newExperience(), highlights: [' '] },
      { ...records.newExperience(), company: 'Mossbank', current: true, end: '2020', highlights: [' Built it ', ''] },
    ]
    profile.answers = [{ key: 'custom_1', question: ' ', answer: 'yes', optional: false, derived: false }]
    profile.preferences.salaryMin = Number.NaN
    profile.preferences.targetRoles = [' Engineer ', '']
    Object.assign(profile.automation, {
      dailyApplyCap: 150.4,
      autoThreshold: 3,
      companyLimit: 5,
      outreachDailyCap: Number.NaN,
    })
    const before = JSON.stringify(profile)

    const sent = cleanedProfile(profile)
    expect(sent.basics.links).toEqual([{ label: '', url: 'https://a.example' }])
    expect(sent.experience).toHaveLength(1)
    expect(sent.experience[0]).toMatchObject({ company: 'Mossbank', end: '', highlights: ['Built it'] })
    expect(sent.answers).toEqual([])
    expect(sent.preferences).toMatchObject({ salaryMin: 0, targetRoles: ['Engineer'] })
    expect(sent.automation).toMatchObject({
      dailyApplyCap: 100,
      autoThreshold: 50,
      companyLimit: 2,
      outreachDailyCap: 15,
    })
    expect(JSON.stringify(profile)).toBe(before)
  })
})
