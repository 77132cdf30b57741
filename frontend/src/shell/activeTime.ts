import { usageEvents } from '../api/usage'

// How long the window is really used: from each key press, click or turn of the wheel up to a minute on,
// while the window has the focus.

const stretch = 60
const reportAfter = 300
const least = 10

type ActivityTrigger = 'interval' | 'blur' | 'quit'

/** Counts active seconds; the caller says what happens and when. */
export function createActiveTime(report: (seconds: number, trigger: ActivityTrigger) => void) {
  let total = 0
  /** Up to here time was counted, and until here it goes on counting. */
  let countedTo = 0
  let activeUntil = 0

  const count = (now: number) => {
    const to = Math.min(now, activeUntil)
    if (to > countedTo) total += to - countedTo
    countedTo = Math.max(countedTo, to)
  }
  const send = (trigger: ActivityTrigger) => {
    const seconds = Math.min(reportAfter, Math.floor(total))
    if (seconds < least) return
    total -= seconds
    report(seconds, trigger)
  }

  return {
    input(now: number) {
      count(now)
      countedTo = now
      activeUntil = now + stretch
    },
    /** Reports once five minutes are full; answers the seconds still missing. */
    look(now: number): number {
      count(now)
      if (total >= reportAfter) send('interval')
      return reportAfter - total
    },
    leave(now: number, trigger: 'blur' | 'quit') {
      count(now)
      activeUntil = countedTo = now
      send(trigger)
    },
  }
}

export function trackActiveTime(): void {
  if (!usageEvents.enabled) return
  const time = createActiveTime((seconds, trigger) =>
    usageEvents.record('app_activity', { active_seconds: seconds, trigger }, trigger === 'quit'),
  )
  const now = () => performance.now() / 1_000
  const isFocused = () => document.visibilityState === 'visible' && document.hasFocus()
  let timer: ReturnType<typeof setTimeout> | undefined

  const look = () => {
    clearTimeout(timer)
    timer = undefined
    time.look(now())
  }
  const input = () => {
    if (!isFocused()) return
    time.input(now())
    clearTimeout(timer)
    timer = setTimeout(look, Math.max(1, time.look(now())) * 1_000)
  }
  const leave = () => {
    clearTimeout(timer)
    time.leave(now(), 'blur')
  }

  for (const event of ['keydown', 'pointerdown', 'wheel']) {
    window.addEventListener(event, input, { capture: true, passive: true })
  }
  window.addEventListener('blur', leave)
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && leave())
  window.addEventListener('pagehide', () => time.leave(now(), 'quit'))
}
