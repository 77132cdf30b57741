/** What leaves a text before it may leave this computer, in this order. */
const rules: readonly [RegExp, string][] = [
  // Addresses keep their scheme, host and path.
  [/\b([a-z][a-z0-9+.-]*:\/\/)(?:[^\s/?#@"'<>]*@)?([^\s?#"'<>]*)(?:[?#][^\s"'<>]*)?/gi, '$1$2'],
  // Signed web tokens: three parts, the first one an encoded "{".
  [/\beyJ[\w-]{3,}\.[\w-]{6,}\.[\w-]{6,}/g, '<redacted>'],
  [/\b(ql_(?:live|test|at|rt|ac|ws)_)[\w-]{6,}/g, '$1<redacted>'],
  [/\b(bearer|basic)\s+[\w.~+/=-]{6,}/gi, '$1 <redacted>'],
  [/\b[spr]k[-_][\w-]{16,}/g, '<redacted>'],
  [
    /((?:api[-_ ]?key|token|secret|password|passwd|pwd|authorization|cookie|session(?:[-_ ]?id)?)["']?\s*[=:]\s*)(?:"[^"]*"|'[^']*'|[^\s"'&,;]+)/gi,
    '$1<redacted>',
  ],
  [/[\w.+%-]+@[\w-]+(?:\.[\w-]+)+/g, '<email>'],
  [/\b[a-z]:[\\/]+Users[\\/]+[^\\/\s"']+/gi, '~'],
  [/(?<![\w.-])\/(?:var\/home|home|Users)\/[^/\s"':]+/g, '~'],
  [/[0-9a-f]{32,}/gi, '<redacted>'],
  // Telephones with and without their country, and CPFs.
  [/\+\d(?:[ ().-]{0,3}\d){7,14}\b|\(\d{2,4}\)\s?\d{3,5}[ -]?\d{4}\b|\b(?:\d{2,3}[ .-])?\d{3}[ .-]\d{4}\b/g, '<redacted>'],
  [/\b(?:\d{2} )?9?\d{4}-\d{4}\b|\b\d{3}\.\d{3}\.\d{3}-?\d{2}\b|\b\d{9}-\d{2}\b|\b\d{11}\b/g, '<redacted>'],
]

export function scrub(text: string): string {
  const clean = rules.reduce((rest, [pattern, replacement]) => rest.replace(pattern, replacement), text)
  return clean.replace(/[A-Za-z0-9+_=-]{40,}/g, (run) => (/[A-Za-z]/.test(run) && /\d/.test(run) ? '<redacted>' : run))
}

/** Scrubs every text within a value, except ids. */
export function scrubAll(value: unknown): unknown {
  if (typeof value === 'string') return scrub(value)
  if (Array.isArray(value)) return value.map(scrubAll)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([key, member]) => [key, key.endsWith('_id') ? member : scrubAll(member)]),
  )
}

/** What remains of an error's message: its first line up to the first quotation, at most 160 characters. */
export const exceptionText = (message: string): string =>
  (scrub(message).split(/\r?\n/, 1)[0] ?? '')
    .replace(/["'`“”„‘’‚«»‹›].*$/, '')
    .trimEnd()
    .slice(0, 160)
