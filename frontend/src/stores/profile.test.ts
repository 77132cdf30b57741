import { beforeEach, describe, expect, it, vi } from 'vitest'
import { later, settle, testProgram } from '../api/testProgram'
import { copyOf } from '../lib/copy'
import { type Profile, newExperience, readExperience, readOnboardingState, readProfile } from '../records'
import {
  autosaveState,
  flushAndPrefillExclusions,
  flushAutosave,
  saveProfileAsTyped,
  scheduleAutosave,
} from './autosave'
import { loadOnboarding } from './onboarding'
import { isProfileDirty, profileStore as store } from './profile'
import { importResumeFlow, resumeImportStore } from './resumeImport'

const stored = (profile: object = {}, more: object = {}) => readOnboardingState({ profile, ...more })
const echo = (profile: Profile) => stored(profile)

const ana = {
  basics: { name: 'Ana' },
  experience: [{ id: '1', company: 'Cobalto', title: 'Engineer', current: true }],
  skills: ['Go'],
}

/** The methods of the profile, answering as if all went well. */
const answering = (answers: object = {}) =>
  testProgram({
    GetState: stored(ana),
    SaveProfile: echo,
    PrefillExclusions: () => stored(store.profile),
    ...answers,
  })

beforeEach(() => {
  store.busy = false
  autosaveState.error = ''
})

describe('automatic saving', () => {
  beforeEach(async () => {
    answering()
    await loadOnboarding()
  })

  it('keeps what is typed while a save runs, and saves it next', async () => {
    const answers = [later<object>(), later<object>()]
    const program = answering({ SaveProfile: () => answers[program.count('SaveProfile') - 1]!.promise })
    store.profile.basics.headline = 'Eng'
    const first = flushAutosave()
    await settle()
    store.profile.basics.headline = 'Engineer'
    answers[0]!.give(
      stored({ ...copyOf(store.profile), basics: { name: 'Ana', headline: 'Eng' }, skills: ['Go', 'Kafka'] }),
    )
    await first
    expect(store.profile).toMatchObject({ basics: { headline: 'Engineer' }, skills: ['Go', 'Kafka'] })
    expect(isProfileDirty()).toBe(true)
    const second = flushAutosave()
    answers[1]!.give(stored(store.profile))
    expect(await second).toBe(true)
    expect(program.last('SaveProfile')).toMatchObject([{ basics: { headline: 'Engineer' }, skills: ['Go', 'Kafka'] }])
    expect(isProfileDirty()).toBe(false)
  })

  it('never sends back what another computer has changed beside the field that he types in', async () => {
    const answer = later<object>()
    const program = answering({
      SaveProfile: (profile: Profile) => (program.count('SaveProfile') > 1 ? echo(profile) : answer.promise),
    })
    store.profile.basics.headline = 'Engineer'
    const saving = flushAutosave()
    await settle()
    store.profile.basics.headline = 'Engineer and'
    store.profile.skills.push('Rust')
    answer.give(stored({ ...ana, basics: { name: 'Ana', headline: 'Engineer', phone: '222' }, skills: ['Go', 'SQL'] }))
    await saving
    expect(store.profile.basics).toMatchObject({ headline: 'Engineer and', phone: '222' })
    expect(store.profile.skills).toEqual(['Go', 'Rust', 'SQL'])
    await flushAutosave()
    const [sent] = program.last('SaveProfile') as [Profile]
    expect(sent.basics).toMatchObject({ headline: 'Engineer and', phone: '222' })
    expect(isProfileDirty()).toBe(false)
  })

  it('keeps rows that are still empty, and the entry that is open, while the program adds its ids', async () => {
    answering({
      SaveProfile: (profile: Profile) => {
        const answered = readProfile(profile)
        answered.experience.forEach((entry, i) => (entry.id ||= `new-${i}`))
        answered.answers.push({
          key: 'email',
          question: 'Email',
          answer: 'a@b.example',
          optional: false,
          derived: true,
        })
        // The program sorts by date.
        answered.experience.reverse()
        return stored(answered)
      },
    })
    store.profile.experience.push(
      { ...newExperience(), company: 'Mossbank', title: 'Lead', highlights: ['Built it', ''] },
      newExperience(),
    )
    store.profile.answers = [{ key: 'custom_1', question: '', answer: '', optional: false, derived: false }]
    const open = store.profile.experience[1]!
    expect(await flushAutosave()).toBe(true)
    expect(store.profile.experience.map((entry) => [entry.id, entry.company])).toEqual([
      ['1', 'Cobalto'],
      ['new-1', 'Mossbank'],
      ['', ''],
    ])
    expect(store.profile.experience[1]).toBe(open)
    expect(open.highlights).toEqual(['Built it', ''])
    expect(store.profile.answers.map((answer) => answer.key).sort()).toEqual(['custom_1', 'email'])
    expect(isProfileDirty()).toBe(false)
  })

  it('leaves alone what the user typed, whatever the program makes of it', async () => {
    const answers: ((profile: Profile) => Profile)[] = [
      // It trims, fills in from the résumé what was cleared, and drops links that lead nowhere or to the same place.
      (sent) => ({
        ...sent,
        basics: { ...sent.basics, headline: sent.basics.headline.trim(), links: sent.basics.links.slice(0, 1) },
        experience: sent.experience.map((entry) => ({ ...entry, id: '7', start: '2019-01' })),
      }),
    ]
    const program = answering({ SaveProfile: (profile: Profile) => stored(answers[0]!(profile)) })
    store.profile.experience[0]!.start = '2019-01'
    await flushAutosave()
    store.profile.basics.headline = 'Senior engineer '
    store.profile.basics.links.push(
      { label: '', url: 'https://a.example' },
      { label: 'Code', url: '' },
      { label: '', url: 'https://a.example' },
    )
    store.profile.experience[0]!.start = ''
    const typed = copyOf(store.profile)
    await flushAutosave()
    typed.experience[0]!.id = '7'
    expect(store.profile).toEqual(typed)
    expect([isProfileDirty(), program.count('SaveProfile')]).toEqual([false, 2])
  })

  it('saves again what was taken back while it was being saved', async () => {
    vi.useFakeTimers()
    const answer = later<object>()
    const program = answering({
      SaveProfile: (profile: Profile) => (program.count('SaveProfile') === 1 ? answer.promise : stored(profile)),
    })
    const end = saveProfileAsTyped()
    store.profile.basics.headline = 'Enginer'
    await vi.advanceTimersByTimeAsync(1_000)
    store.profile.basics.headline = ''
    await vi.advanceTimersByTimeAsync(100)
    answer.give(stored({ ...ana, basics: { ...ana.basics, headline: 'Enginer' } }))
    await vi.advanceTimersByTimeAsync(1_000)
    end()
    vi.useRealTimers()
    expect(program.last('SaveProfile')).toMatchObject([{ basics: { headline: '' } }])
    expect([program.count('SaveProfile'), isProfileDirty()]).toEqual([2, false])
  })

  it('stays unsaved after a failure, and says so', async () => {
    answering({ SaveProfile: () => Promise.reject('disk full') })
    store.profile.skills.push('Rust')
    expect(await flushAutosave()).toBe(false)
    expect([autosaveState.error, isProfileDirty()]).toEqual(['disk full', true])
    const program = answering()
    await flushAndPrefillExclusions()
    expect(program.count('SaveProfile')).toBe(1)
    expect(autosaveState.error).toBe('')
  })

  it('waits for a pause in typing', async () => {
    vi.useFakeTimers()
    const program = answering()
    for (const letter of 'Engineer') {
      store.profile.basics.headline += letter
      scheduleAutosave()
      await vi.advanceTimersByTimeAsync(300)
    }
    await vi.advanceTimersByTimeAsync(800)
    vi.useRealTimers()
    expect(program.count('SaveProfile')).toBe(1)
  })

  it('takes over the excluded companies that the program fills in, but not over the user’s own', async () => {
    const answered = stored({ ...ana, preferences: { excludedCompanies: ['Cobalto'] } })
    answering({ PrefillExclusions: answered })
    await flushAndPrefillExclusions()
    expect(store.profile.preferences.excludedCompanies).toEqual(['Cobalto'])
    expect(isProfileDirty()).toBe(false)

    const answer = later<object>()
    answering({ PrefillExclusions: () => answer.promise })
    const filling = flushAndPrefillExclusions()
    await settle()
    store.profile.preferences.excludedCompanies = ['Mossbank']
    answer.give(answered)
    await filling
    expect(store.profile.preferences.excludedCompanies).toEqual(['Mossbank'])
  })
})

it('imports a résumé only when what was typed is safe', async () => {
  const program = answering({
    SaveProfile: () => Promise.reject('disk full'),
    ImportResume: { outcome: 'cancelled', state: stored(ana) },
  })
  await loadOnboarding()
  store.profile.basics.name = 'Ana R.'
  await importResumeFlow(true)
  expect(resumeImportStore).toMatchObject({ error: 'disk full', working: false })
  expect([program.count('ImportResume'), store.profile.basics.name]).toEqual([0, 'Ana R.'])

  answering({
    ImportResume: {
      outcome: 'imported',
      added: { roles: 2 },
      state: stored({ experience: [readExperience({}), readExperience({})] }, { hasResume: true }),
    },
  })
  await importResumeFlow()
  expect(resumeImportStore).toMatchObject({ added: 'Added 2 roles.', error: '' })
  expect(store).toMatchObject({ hasResume: true, busy: false })
})

it('keeps what is typed while a résumé is imported, beside what the import brings', async () => {
  const answer = later<object>()
  answering({ ImportResume: () => answer.promise })
  await loadOnboarding()
  const importing = importResumeFlow(true)
  await settle()
  const role = copyOf(store.profile.experience[0]!)
  store.profile.preferences.aboutMe = 'I like maps'
  store.profile.experience[0]!.title = 'Lead engineer'
  store.profile.experience.push({ ...newExperience(), company: 'Own', title: 'Founder' })
  const imported = [{ ...role, highlights: ['Cut costs'] }, readExperience({ id: '2', company: 'Mossbank' })]
  answer.give({ outcome: 'imported', added: {}, state: stored({ ...ana, experience: imported, skills: ['Kafka'] }) })
  await importing
  expect(store.profile).toMatchObject({
    preferences: { aboutMe: 'I like maps' },
    skills: ['Kafka'],
    experience: [{ title: 'Lead engineer', highlights: ['Cut costs'] }, { company: 'Mossbank' }, { company: 'Own' }],
  })
  expect(isProfileDirty()).toBe(true)
})
