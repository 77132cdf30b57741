import { beforeEach, expect, it } from 'vitest'
import { readAssistState, readExperience, readLinkedInSuggestions, readOutreachDraft } from '../../records'
import { adoptAssistState, whyNotInvite } from '../../stores/linkedInAssist'
import { changeDraft, draftOf, nextRecruiter, outreachList } from '../../stores/outreach'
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
