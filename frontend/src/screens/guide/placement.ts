/** Where the tour's note stands beside what it points at. All in pixels of the window. */

export interface Box {
  left: number
  top: number
  width: number
  height: number
}
type Size = Pick<Box, 'width' | 'height'>

/** Between the note and what it points at, and between the note and the window's edge. */
const gap = 14
const edge = 12

/** The part of the element that can be seen, with the frame around it. */
export function spotOf({ left, top, width, height }: Box, view: Size, frame = 8): Box {
  const from = { left: Math.max(0, left - frame), top: Math.max(0, top - frame) }
  return {
    ...from,
    width: Math.max(0, Math.min(view.width, left + width + frame) - from.left),
    height: Math.max(0, Math.min(view.height, top + height + frame) - from.top),
  }
}

/** Whether the whole element is in sight, or of one that is larger than the window its beginning. */
export function isInSight({ left, top, width, height }: Box, view: Size): boolean {
  const bottom = Math.min(top + height, Math.max(top, 0) + view.height / 2)
  return top >= 0 && bottom <= view.height && left >= 0 && Math.min(left + width, view.width) > left
}

const clamp = (value: number, most: number) => Math.max(edge, Math.min(value, most - edge))

/** Beside the spot when there is room on a side; else in the lower right corner, where the fewest things begin. */
export function placeNote(spot: Box, note: Size, view: Size): { left: number; top: number; beside: boolean } {
  const right = spot.left + spot.width
  const bottom = spot.top + spot.height
  const across = clamp(spot.left, view.width - note.width)
  const along = clamp(spot.top, view.height - note.height)
  const places = [
    { left: across, top: bottom + gap },
    { left: across, top: spot.top - gap - note.height },
    { left: right + gap, top: along },
    { left: spot.left - gap - note.width, top: along },
  ]
  const fitting = places.find(
    ({ left, top }) =>
      left >= edge && top >= edge && left + note.width <= view.width - edge && top + note.height <= view.height - edge,
  )
  if (fitting) return { ...fitting, beside: true }
  return { left: view.width - edge - note.width, top: view.height - edge - note.height, beside: false }
}
