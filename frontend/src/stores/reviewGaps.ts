import { computed, shallowReactive, toRaw } from 'vue'
import { appApi } from '../api/app'
import { failureText } from '../lib/failures'
import type { ProfileGap } from '../records'
import { noteAccountProblem } from './account'
import { autosaveState, flushAutosave } from './autosave'
import { asProfileAction, profileStore } from './profile'

/** What the last check found missing or weak in the profile. */
export const reviewGapsStore = shallowReactive({
  /** A check has run since the page was opened. */
  ran: false,
  running: false,
  error: '',
  gaps: [] as ProfileGap[],
  /** JSON text of the profile that was checked; what differs from it came later. */
  checkedJson: '',
})

const store = reviewGapsStore

/** The lists whose entries remarks are about, by the path they have in them. */
const lists = (): Record<string, object[]> => {
  const { experience, education, languages, answers, basics } = profileStore.profile
  return { experience, education, languages, answers, 'basics.links': basics.links }
}
/** The entries as they stood when they were checked: others come and go before them. */
let checkedLists: Record<string, object[]> = {}

export async function findGaps(): Promise<void> {
  if (store.running || profileStore.busy) return
  store.running = true
  store.error = ''
  try {
    await asProfileAction(async () => {
      // The service reads the saved profile.
      if (!(await flushAutosave())) throw new Error(autosaveState.error)
      const checked = JSON.stringify(profileStore.profile)
      const entries = Object.entries(lists()).map(([path, list]) => [path, list.map(toRaw)])
      const gaps = await appApi.reviewProfile()
      checkedLists = Object.fromEntries(entries) as Record<string, object[]>
      store.gaps = gaps
      store.checkedJson = checked
      store.ran = true
    })
  } catch (failure) {
    store.error = failureText(failure)
    noteAccountProblem(failure)
  } finally {
    store.running = false
  }
}

/** "experience.1.highlights" is written "experience[1].highlights", as the fields are marked. */
export const bracketed = (path: string): string => path.trim().replace(/\.(\d+)(?=\.|$)/g, '[$1]')

/** The gap at the place where its entry stands now; none when the entry is gone. */
function placed(gap: ProfileGap): ProfileGap | null {
  const [whole, list = '', place] = /^([\w.]+)\[(\d+)\]/.exec(bracketed(gap.field)) ?? []
  const entry = checkedLists[list]?.[Number(place)]
  if (!whole || !entry) return gap
  const now = lists()[list]!.findIndex((other) => toRaw(other) === entry)
  return now < 0 ? null : { ...gap, field: `${list}[${now}]${bracketed(gap.field).slice(whole.length)}` }
}

export interface ShownGap extends ProfileGap {
  /** The field holds something else since: nobody knows whether the remark still holds. */
  edited: boolean
}

const checkedProfile = computed(() => JSON.parse(store.checkedJson || 'null') as unknown)
const valueAt = (profile: unknown, path: string) =>
  JSON.stringify(
    bracketed(path)
      .split(/[.[\]]+/)
      .filter(Boolean)
      .reduce((value, name) => (value as Record<string, unknown> | undefined)?.[name], profile),
  )

const shown = computed(() =>
  store.gaps
    .filter((gap) => !profileStore.dismissedGaps.includes(gap.id))
    .flatMap((gap): ShownGap[] => {
      const now = placed(gap)
      if (!now) return []
      const edited = valueAt(checkedProfile.value, gap.field) !== valueAt(profileStore.profile, now.field)
      return [{ ...now, edited }]
    }),
)

/** The gaps that the user hasn't dismissed. */
export const shownGaps = (): ShownGap[] => shown.value

/** Whether one of them is about what still stands there. */
export const holdsGap = (gaps: readonly ShownGap[]): boolean => gaps.some((gap) => !gap.edited)

/** Whether a shown gap is about this field or a part of it, as it stands. */
export const isFlagged = (path: string): boolean =>
  shownGaps().some((gap) => {
    if (gap.edited) return false
    const field = bracketed(gap.field)
    return field === path || field.startsWith(`${path}.`) || field.startsWith(`${path}[`)
  })
