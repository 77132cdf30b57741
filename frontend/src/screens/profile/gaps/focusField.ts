import { sectionOf } from '../../../lib/gaps'
import { bracketed } from '../../../stores/reviewGaps'

const focusable = ['input:not(:disabled), textarea:not(:disabled), select:not(:disabled)', 'button:not(:disabled)']

/** The element of the field, else of the nearest thing around it that the page marks. */
function find(path: string): HTMLElement | null {
  const parts = bracketed(path).match(/\[[^\]]*\]?|\.?[^.[]+/g) ?? []
  for (let length = parts.length; length > 0; length--) {
    const rest = parts.slice(0, length).join('')
    const marked = document.querySelector<HTMLElement>(`[data-field="${CSS.escape(rest)}"]`)
    if (marked) return marked
  }
  const section = sectionOf(path)
  return document.getElementById(`sec-${section}`) ?? document.getElementById(`sec-${section.replace(/-\d+$/, '')}`)
}

let latest = 0

/** Brings a field of the profile into view and focuses it, also when its step or tab is still being drawn. */
export function focusProfileField(path: string): void {
  const mine = ++latest
  let tries = 60
  const look = () => {
    if (mine !== latest) return
    const field = find(path)
    if (!field) {
      if (--tries > 0) requestAnimationFrame(look)
      return
    }
    for (let up = field.parentElement; up; up = up.parentElement) if (up instanceof HTMLDetailsElement) up.open = true
    if (field instanceof HTMLDetailsElement) field.open = true
    field.scrollIntoView({ behavior: 'smooth', block: 'center' })
    const control = focusable.map((kind) => field.querySelector<HTMLElement>(kind)).find(Boolean) ?? field
    if (control === field && !field.hasAttribute('tabindex')) field.tabIndex = -1
    control.focus({ preventScroll: true })
  }
  setTimeout(look, 50)
}
