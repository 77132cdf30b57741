import { type FunctionalComponent, h, shallowRef } from 'vue'

// Half of the interface's code isn't needed to show the dashboard. It is read a moment after that, so that
// every other screen opens at once; whatever is drawn sooner has it read immediately.

type Others = typeof import('./others')

const others = shallowRef<Others>()

/** When this has ended, every screen draws itself at once. */
export async function readOthers(): Promise<void> {
  others.value ??= await import('./others')
}

/** Stands for a component of `others.ts`. */
export function later<Name extends keyof Others>(name: Name): Others[Name] {
  const component: FunctionalComponent = (_, { attrs, slots }) => {
    if (others.value) return h(others.value[name], attrs, slots)
    void readOthers()
    return null
  }
  component.inheritAttrs = false
  return component as unknown as Others[Name]
}
