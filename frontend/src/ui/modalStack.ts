import { shallowReactive } from 'vue'
import { isTouring } from '../stores/guide'

// The open dialogs and drawers, the last one on top. While one is open, the rest of the page is out of reach, except for
// the guided tour, which points at what is in them.

const frames: HTMLElement[] = shallowReactive([])

export const isTopFrame = (frame: HTMLElement | null): boolean => frame !== null && frames.at(-1) === frame
export const anyFrameOpen = (): boolean => frames.length > 0
export const openFrames = (): readonly HTMLElement[] => frames

function shieldPage(): void {
  const open = anyFrameOpen()
  for (const element of document.body.children) {
    if (element instanceof HTMLElement && !element.matches('[data-frame], [data-tour-layer]')) element.inert = open
  }
  const page = document.documentElement
  if (open && !page.classList.contains('has-modal')) {
    page.style.setProperty('--scroll-bar', `${window.innerWidth - page.clientWidth}px`)
  }
  page.classList.toggle('has-modal', open)
}

export function addFrame(frame: HTMLElement): void {
  frames.push(frame)
  shieldPage()
}

export function removeFrame(frame: HTMLElement): void {
  const place = frames.indexOf(frame)
  if (place >= 0) frames.splice(place, 1)
  shieldPage()
}

export const focusable =
  'a[href], button:not(:disabled), input:not(:disabled), select:not(:disabled), textarea:not(:disabled), summary, [tabindex]:not([tabindex="-1"])'

export function focusableIn(frame: HTMLElement): HTMLElement[] {
  return [...frame.querySelectorAll<HTMLElement>(focusable)].filter(
    (element) => element.tabIndex >= 0 && element.checkVisibility(),
  )
}

/** Beyond the last control of a dialog or of the page Tab finds nothing: it goes on at the first, and back. */
export function loopTab(event: KeyboardEvent, frame: HTMLElement): void {
  const all = focusableIn(frame)
  const [first, last] = [all[0], all.at(-1)]
  const at = document.activeElement
  const inside = frame.contains(at)
  if (!first || !last) event.preventDefault()
  else if (event.shiftKey ? at === first || at === frame || !inside : at === last || !inside) {
    event.preventDefault()
    ;(event.shiftKey ? last : first).focus()
  }
}

/** The user is typing: what opens by itself now would take his keys. */
export const isTyping = (): boolean =>
  !!document.activeElement?.matches('textarea:enabled, select:enabled, input:enabled:not([type=checkbox], [type=radio])')

/** Where the focus goes when the element that had it is gone: the title of what is shown. */
export function focusTitle(): void {
  document.querySelector<HTMLElement>('main h1[tabindex], #step-title')?.focus()
}

/** Gives the focus back to the element that had it before a dialog opened, or to what is in front now. */
export function returnFocus(to: Element | null): void {
  if (isTouring()) return
  const { activeElement, body } = document
  if (
    to instanceof HTMLElement &&
    to.isConnected &&
    to !== body &&
    !to.closest('[inert]') &&
    !to.matches(':disabled')
  ) {
    to.focus()
  } else if (!activeElement || activeElement === body) {
    if (anyFrameOpen()) frames.at(-1)!.querySelector<HTMLElement>('[aria-modal]')?.focus()
    else focusTitle()
  }
}
