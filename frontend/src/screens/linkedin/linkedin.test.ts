import { beforeEach, expect, it } from 'vitest'
import { later, settle, testProgram } from '../../api/testProgram'
import { readAccount, readAssistState, readExperience, readLinkedInSuggestions, readOutreachDraft } from '../../records'
import { enterAccount, leaveAccount } from '../../stores/account'
import '../../stores/linkedInPerson'
import { adoptAssistState, whyNotInvite } from '../../stores/linkedInAssist'
import {
  changeDraft,
  draftNote,
  draftOf,
  nextRecruiter,
  noteText,
  outreachList,
  outreachStore,
  typeNote,
} from '../../stores/outreach'
import { addPicked, findRecruiters, readOpenPage, recruiterSearch } from '../../stores/recruiterSearch'
import { addressProblem } from './address'
import { groupExperience } from './experienceGroups'
import { trend } from './trend'

const draft = (id: number, more: object = {}) =>
  readOutreachDraft({
    id,
    status: 'drafted',
    createdAt: `2026-03-0${id}T10:00:00Z`,
    recruiter: { name: `R${id}`, profileUrl: 'https://www.linkedin.com/in/r' },
    ...more,
  })
const sent = (active: boolean, key = '') =>
  readAssistState({
    step: { kind: 'outreach', key, draftId: 1, phase: active ? 'waiting' : 'sent', active, updatedAt: 'then' },
  })

beforeEach(() => outreachList.set([draft(3), draft(2), draft(1)]))

it('marks a note as sent once, and leaves what the user says afterwards', () => {
  adoptAssistState(sent(true))
  adoptAssistState(sent(false))
  expect(draftOf(1)).toMatchObject({ status: 'sent', updatedAt: 'then' })
  expect(nextRecruiter()?.id).toBe(2)
  changeDraft(1, { status: 'drafted' })
  adoptAssistState(sent(false))
  expect(draftOf(1)?.status).toBe('drafted')
})

it('leaves the next recruiter in the form who is typed while a note is written', async () => {
  const answer = later<object>()
  testProgram({ DraftOutreach: () => answer.promise })
  const address = 'https://www.linkedin.com/in/rita'
  Object.assign(outreachStore.form, { name: 'Rita', headline: 'Recruiter', profileUrl: address })
  const drafting = draftNote()
  await settle()
  outreachStore.form.name = 'Eva'
  answer.give(draft(9, { recruiter: { name: 'Rita', profileUrl: address } }))
  expect(await drafting).toBe(true)
  // Rita's address must not become Eva's.
  expect(outreachStore.form).toEqual({ name: 'Eva', headline: '', company: '', profileUrl: '' })
})

it('clears the screen at a sign-out, and gives what was typed back to the same person only', async () => {
  const enter = (email: string) => enterAccount(readAccount({ signedIn: true, email }), 'password')
  testProgram({ ReconcileProfile: null, TestAccount: {}, GetState: {} })
  await enter('ana@example.com')
  outreachList.set([draft(1, { note: 'Hello' })])
  outreachStore.form.name = 'Eva'
  typeNote(1, 'Hello, with a change that was refused')
  for (const [email, name, note] of [
    ['ana@example.com', 'Eva', 'Hello, with a change that was refused'],
    ['bruno@example.com', '', 'Hello'],
  ] as const) {
    leaveAccount(readAccount({}))
    expect(outreachList.data).toBeNull()
    expect(outreachStore.form.name).toBe('')
    await enter(email)
    outreachList.set([draft(1, { note: 'Hello' })])
    expect(outreachStore.form.name).toBe(name)
    expect(noteText(draftOf(1)!)).toBe(note)
  }
})

it('names a company only for those who were found there', async () => {
  const program = testProgram({
    LinkedInFindRecruiters: { company: { id: '1', name: 'Acme' }, recruiters: [] },
    LinkedInReadRecruiters: ['1', '2'].map((companyId) => ({ name: `R${companyId}`, profileUrl: companyId, score: 9, companyId })),
    DraftOutreach: () => draft(9),
  })
  recruiterSearch.companyName = 'Acme'
  await findRecruiters()
  await readOpenPage()
  await addPicked()
  expect(program.calls.filter(([name]) => name === 'DraftOutreach').map(([, sent]) => sent)).toMatchObject([{ company: 'Acme' }, { company: '' }])
})

it('says why nobody can be invited now', () => {
  const why = (state: object, more: object = {}) => {
    adoptAssistState(readAssistState(state))
    return whyNotInvite(draft(1, more))
  }
  const quota = { kind: 'note_quota', acknowledged: true }
  expect(why({})).toBe('')
  expect(why({}, { recruiter: {} })).toBe('Needs their profile address.')
  expect(why({ step: { active: true } })).toBe('Another LinkedIn step is open.')
  expect(why({ blocked: quota })).toBe('Recruiter notes are paused.')
  expect(why({ blocked: quota, notesUsedUp: true })).toBe('')
  expect(why({ sentToday: 15 })).toBe('Daily limit reached (15).')
  expect(why({ sentWeek: 80 })).toBe('Limit for 7 days reached (80).')
})

it('takes LinkedIn’s addresses only', () => {
  const good = ['', 'https://www.linkedin.com/in/x', 'https://LinkedIn.com/in/x']
  const bad = ['x', 'http://linkedin.com/in/x', 'https://linkedin.example.com', 'https://a:b@linkedin.com/in/x']
  expect(good.map(addressProblem)).toEqual(['', '', ''])
  expect(bad.map(addressProblem).filter(Boolean)).toHaveLength(4)
})

it('shows a suggestion beside its position, and none that several claim', () => {
  const roles = [
    { id: 'a', companyId: '7', company: 'Acme', title: 'Lead' },
    { id: 'b', companyId: '7', company: 'Acme', title: 'Engineer' },
    { company: 'Rota', title: 'Cook' },
  ].map(readExperience)
  const edits = (...places: number[]) =>
    readLinkedInSuggestions({
      experienceEdits: places.map((place) => ({ experienceId: `e${place}`, target: roles[place] })),
    }).experienceEdits
  const one = groupExperience(roles, edits(1, 2))
  expect(one.groups.map(({ company, roles }) => [company, ...roles.map(({ edit }) => edit?.experienceId)])).toEqual([
    ['Acme', undefined, 'e1'],
    ['Rota', 'e2'],
  ])
  expect(one.unmatched).toBe(false)
  const both = groupExperience(roles, edits(1, 1))
  expect(both.unmatched).toBe(true)
  expect(both.groups[0]!.roles[1]!.edit).toBeNull()
})

it('draws a line that breaks where a number is missing, and a flat one in the middle', () => {
  const readings = [50, null, 50, 50].map((value, time) => ({ time, value }))
  const { line, points } = trend(readings, 108)
  expect(line).toBe('M4 44M70.7 44L104 44')
  expect(points).toHaveLength(3)
  expect(trend([{ time: 0, value: null }], 108).line).toBe('')
})
