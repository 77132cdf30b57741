import { debounce } from '../lib/debounce'
import { isTouring } from '../stores/guide'
import { anyFrameOpen, focusable, focusTitle, loopTab } from '../ui/modalStack'

const isLost = (element: HTMLElement) => !element.isConnected || element.matches(':disabled')

/**
 * Whoever works with the keyboard goes on where he was: an element that is disabled while its work runs gets the focus
 * back, and where it is gone ("Delete", "Keep") what came next has it, else what stood around it. Dialogs and screens that choose for
 * themselves have done so by then.
 */
export function keepFocus(page: Document): void {
  let last: HTMLElement | null = null
  let around: HTMLElement[] = []
  let following: Element[] = []
  /** With a mouse the focus is of no use, and a space that should scroll would press a button. */
  let byKeyboard = false
  page.addEventListener('keydown', () => (byKeyboard = true), { capture: true })
  page.addEventListener('keydown', (event) => {
    if (event.key === 'Tab' && !event.defaultPrevented && !anyFrameOpen() && !isTouring()) loopTab(event, page.body)
  })
  page.addEventListener('pointerdown', () => (byKeyboard = false), { capture: true })

  page.addEventListener('focusin', (event) => {
    last = event.target as HTMLElement
    around = []
    for (let place = last.parentElement; place && place !== page.body; place = place.parentElement) around.push(place)
    following = [last, ...around].flatMap((element) => element.nextElementSibling ?? [])
  })
  page.addEventListener('focusout', () => {
    // Removing an element takes its focus before it is gone.
    const left = last
    queueMicrotask(() => {
      if (left && left === last && !isLost(left) && page.activeElement !== left) last = null
    })
  })

  const look = debounce(() => {
    if (!last || !byKeyboard || isTouring() || (page.activeElement && page.activeElement !== page.body)) return
    if (last.isConnected) {
      if (!isLost(last)) last.focus({ preventScroll: true })
      return
    }
    const place = around.find((element) => element.isConnected && element.matches('section, article, form, main, li'))
    last = null
    if (!place || place.closest('[inert]')) return focusTitle()
    // Never a control: the next Enter was meant for the one that is gone.
    const next = following.find(
      (element) => place.contains(element) && element.getClientRects().length > 0 && !element.matches(focusable),
    )
    const goal = (next as HTMLElement | undefined) ?? place
    if (!goal.hasAttribute('tabindex')) goal.tabIndex = -1
    goal.focus({ preventScroll: true })
  }, 200)
  new MutationObserver(() => last && look()).observe(page.body, {
    subtree: true,
    childList: true,
    attributes: true,
    attributeFilter: ['disabled'],
  })
}
