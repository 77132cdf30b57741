import { nextTick, type ShallowRef, watch } from 'vue'

/** The button that began an import is gone by its end: the focus goes to what came of it. */
export function focusOutcome(section: Readonly<ShallowRef<HTMLElement | null>>, working: () => boolean): void {
  watch(working, async (goesOn) => {
    await nextTick()
    if (!goesOn && document.activeElement === document.body) section.value?.focus({ preventScroll: true })
  })
}
