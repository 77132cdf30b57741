/** The page's local storage. A computer that refuses it behaves as if nothing had been stored. */
export function readStored(key: string): string {
  try {
    return localStorage.getItem(key) ?? ''
  } catch {
    return ''
  }
}

/** Stores the value, or forgets the key for an empty one. Refused, it holds until the window closes: the answer is false. */
export function writeStored(key: string, value: string): boolean {
  try {
    if (value) localStorage.setItem(key, value)
    else localStorage.removeItem(key)
    return true
  } catch {
    return false
  }
}

/** All keys that begin so. */
export function storedKeys(prefix: string): string[] {
  try {
    return Object.keys(localStorage).filter((key) => key.startsWith(prefix))
  } catch {
    return []
  }
}

/** Where the guided tour's progress of an account is kept. */
export const guideKey = (address: string, identity: string): string =>
  `ql.guide.v1:${encodeURIComponent(address)}:${encodeURIComponent(identity.toLowerCase())}`
