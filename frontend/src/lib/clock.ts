const two = (value: number) => String(value).padStart(2, '0')

/**
 * A time of day as people write it ("2:30 pm", "0230PM", "14h30", "às 9") as HH:MM; null when it is none. These are
 * times to meet: "2:30" alone is in the afternoon, "02:30" isn't.
 */
export function readClock(text: string): string | null {
  const plain = text.toLowerCase().replace(/[\s\u202f]|\.(?=m)|(?<=m)\./g, '')
  const found = /^(?:at|às|as|@)?(\d{1,2}?)(?:[:.,h]?(\d{2})?)(?:h|hs|hrs|min)?(am?|pm?)?$/.exec(plain)
  if (!found) return null
  const [, written = '', minutes = '00', half = ''] = found
  let hour = Number(written)
  if (half && (hour < 1 || hour > 12) && !(half.startsWith('p') && hour > 12)) return null
  if (half.startsWith('a') && hour === 12) hour = 0
  else if (half.startsWith('p') ? hour < 12 : !half && /^[1-6]$/.test(written)) hour += 12
  return hour < 24 && Number(minutes) < 60 ? `${two(hour)}:${minutes}` : null
}
