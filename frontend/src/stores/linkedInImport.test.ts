import { beforeEach, describe, expect, it } from 'vitest'
import { testProgram } from '../api/testProgram'
import { readAssistState, readOnboardingState, readResumeChange } from '../records'
import { linkedInAssistStore, notesToday } from './linkedInAssist'
import { connectLinkedInFlow, linkedInImportStore as store, resolveLinkedInMember, undoLinkedInImport } from './linkedInImport'
import { adoptState, profileStore } from './profile'

const state = (headline = '') =>
  readOnboardingState({ profile: { basics: { name: 'Anna Kessler', headline } }, hasLinkedIn: !!headline })
const other = { name: 'Nora Vale', profile: 'Anna Kessler' }
const changes = [
  { id: '1', section: 'basics', field: 'headline', kind: 'added', new: 'Engineer' },
  { id: '2', section: 'skills', field: 'language', kind: 'added', new: 'Portuguese' },
  { id: '3', section: 'experience', field: 'role', kind: 'added', company: 'Northstar' },
].map(readResumeChange)
const imported = { state: state('Engineer'), outcome: 'imported', added: { roles: 1 }, changes, other: null }

beforeEach(() => adoptState(state()))

describe("another person's LinkedIn", () => {
  const begin = async () => {
    const program = testProgram({
      ConnectLinkedIn: { state: state(), outcome: 'other', other },
      GetLinkedInBackground: {},
      ResolveLinkedInMember: (choice: string) =>
        choice === 'use' ? imported : { state: state(), outcome: 'cancelled', other: null },
      UndoLinkedInImport: state(),
    })
    await connectLinkedInFlow(true)
    expect(store).toMatchObject({ other, added: '', cancelled: false, undoable: false })
    expect(profileStore.hasLinkedIn).toBe(false)
    return program
  }

  it('stays out when he says so', async () => {
    const program = await begin()
    await resolveLinkedInMember('leave')
    expect(program.last('ResolveLinkedInMember')).toEqual(['leave'])
    expect(store).toMatchObject({ other: null, cancelled: true, undoable: false })
  })

  it('is told completely when it is his after all, and taken back in one step', async () => {
    await begin()
    await resolveLinkedInMember('use')
    expect(store).toMatchObject({ other: null, changes, undoable: true })
    expect(store.added).toBe('Added 1 role, 1 language, a headline.')
    expect(profileStore.profile.basics.headline).toBe('Engineer')
    await undoLinkedInImport()
    expect(store).toMatchObject({ undoable: false, undone: true, added: '' })
    expect(profileStore.profile.basics.headline).toBe('')
  })
})

it.each([
  { sentToday: 0, dailyCap: 15, notesMonth: 0, noteBudget: 5, today: 5 },
  { sentToday: 2, dailyCap: 15, notesMonth: 4, noteBudget: 5, today: 3 },
  { sentToday: 2, dailyCap: 15, notesMonth: 5, noteBudget: 5, today: 15 }, // the rest go without a note
  { sentToday: 2, dailyCap: 15, notesMonth: 9, noteBudget: 100, today: 15 },
])('a day has no more notes than the month has left: %o', ({ today, ...limits }) => {
  linkedInAssistStore.state = readAssistState(limits)
  expect(notesToday()).toBe(today)
})
