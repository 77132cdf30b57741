const control = (target: EventTarget | null) =>
  target instanceof Element ? target.closest('button, a, input, select, textarea, label, summary, [role]') : null

/**
 * A double click belongs to what its first click hit. When that opened another screen, moved a list up or went away, the
 * second one would press whatever lies there now.
 */
export function guardDoubleClicks(page: Document): void {
  let first: Element | null = null
  let astray = false
  page.addEventListener(
    'mousedown',
    (event) => {
      const hit = control(event.target)
      if (event.detail <= 1) first = hit
      astray = event.detail > 1 && hit !== first
      if (astray) stop(event)
    },
    { capture: true },
  )
  page.addEventListener('click', (event) => astray && event.detail > 1 && stop(event), { capture: true })
}

function stop(event: Event) {
  event.preventDefault()
  event.stopImmediatePropagation()
}
