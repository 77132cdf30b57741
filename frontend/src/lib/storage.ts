/** The page's local storage. A computer that refuses it behaves as if nothing had been stored. */
export function readStored(key: string): string {
  try {
    return localStorage.getItem(key) ?? ''
  } catch {
    return ''
  }
}

/** Stores the value, or forgets the key for an empty one. */
export function writeStored(key: string, value: string): void {
  try {
    if (value) localStorage.setItem(key, value)
    else localStorage.removeItem(key)
  } catch {
    // The choice then holds until the window closes.
  }
}
