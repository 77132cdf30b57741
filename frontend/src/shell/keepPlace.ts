/** Nobody can mean what has lain under his resting mouse for less than this, in ms. */
const glance = 400

const controls = 'button, a, input, select, textarea, label, summary, [role]'

/**
 * While a search, a dry run or a send ends elsewhere on the page, what the user looks at stays where it is: what has the
 * focus when he types, else what is under his mouse, or in the middle once he has scrolled: a screen that he has just
 * opened shows its beginning. And where something else takes its place all the same, because the question was answered or
 * his own first click led on, a press that was meant for the former isn't heard by the latter.
 */
export function keepPlace(page: Document): void {
  const mouse = { x: innerWidth / 2, y: innerHeight / 2 }
  /** Until he does something, a page that is just being filled shows its beginning. */
  let used = false
  let byKeyboard = false
  /** What he looks at and all that is around it: a line may be drawn anew while its row stays. */
  let held: { element: Element; top: number }[] = []
  let scroller: Element = page.scrollingElement!
  let scrolled = 0
  let control: Element | null = null
  let replaced = -Infinity

  const underMouse = () => page.elementFromPoint(mouse.x, mouse.y)

  /** False for what doesn't scroll with the page, such as the side bar. */
  function hold(start: Element | null): boolean {
    held = []
    scroller = page.scrollingElement!
    for (let element = start; element && element !== page.body; element = element.parentElement) {
      const { position, overflowY } = getComputedStyle(element)
      if (position === 'fixed' || position === 'sticky') return false
      held.push({ element, top: element.getBoundingClientRect().top })
      if (element.scrollHeight > element.clientHeight && /auto|scroll/.test(overflowY)) {
        scroller = element
        break
      }
    }
    return held.length > 0
  }

  function look(): void {
    if (!used) return
    const focus = byKeyboard ? page.activeElement : null
    const { top = 0, bottom = 0 } = focus?.getBoundingClientRect() ?? {}
    const middle = scrollY > 0 ? page.elementFromPoint(innerWidth / 2, innerHeight / 2) : null
    if (!(bottom > 0 && top < innerHeight && hold(focus)) && !hold(underMouse()) && !hold(middle)) held = []
    scrolled = scroller.scrollTop
  }

  function stay(): void {
    const place = held.find(({ element }) => element.isConnected && element.getClientRects().length > 0)
    const end = scroller.scrollHeight - scroller.clientHeight
    // A page that became shorter was only cut off at its end. Whoever else has scrolled meanwhile wanted to.
    const cut = scroller.scrollTop < scrolled && scroller.scrollTop >= end - 1
    const wanted = cut ? 0 : scroller.scrollTop - scrolled
    const moved = place ? place.element.getBoundingClientRect().top - place.top + wanted : 0
    if (Math.abs(moved) >= 1) scroller.scrollTop += moved
    const now = underMouse()?.closest(controls) ?? null
    if (now !== control) replaced = performance.now()
    control = now
    look()
  }

  const noteMouse = (event: MouseEvent) => {
    used = true
    byKeyboard = false
    mouse.x = event.clientX
    mouse.y = event.clientY
    control = underMouse()?.closest(controls) ?? null
    replaced = -Infinity
    look()
  }
  page.addEventListener('mousemove', noteMouse, { capture: true, passive: true })
  page.addEventListener('wheel', () => (replaced = -Infinity), { capture: true, passive: true })
  page.addEventListener('keydown', () => (used = byKeyboard = true), { capture: true })
  page.addEventListener('focusin', look)
  page.addEventListener('scroll', () => ((used = true), look()), { capture: true, passive: true })
  new MutationObserver(stay).observe(page.body, {
    subtree: true,
    childList: true,
    characterData: true,
    attributes: true,
    attributeFilter: ['class', 'style', 'open', 'hidden'],
  })

  let astray = false
  const stop = (event: Event) => {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  page.addEventListener(
    'mousedown',
    (event) => {
      const rested = event.clientX === mouse.x && event.clientY === mouse.y
      astray = rested && performance.now() - replaced < glance
      if (astray) stop(event)
      else noteMouse(event)
    },
    { capture: true },
  )
  // A key presses without a mouse: its clicks have no count.
  page.addEventListener('click', (event) => astray && event.detail > 0 && stop(event), { capture: true })
}
