export interface Reading {
  time: number
  value: number | null
}
interface TrendPoint {
  x: number
  y: number
  time: number
  value: number
}

export const plot = { height: 96, left: 4, right: 4, top: 10, bottom: 18 }

const round = (value: number) => Math.round(value * 10) / 10

/** Where each reading lies in a plot of that width, and the line through them: it breaks where a value is missing. */
export function trend(readings: readonly Reading[], width: number): { points: TrendPoint[]; line: string } {
  const valued = readings.filter((reading): reading is Reading & { value: number } => reading.value !== null)
  if (!valued.length) return { points: [], line: '' }
  const values = valued.map(({ value }) => value)
  const [least, most] = [Math.min(...values), Math.max(...values)]
  const same = least === most ? 1 : 0
  const floor = Math.max(0, least - 0.15 * (most - least) - same)
  const ceiling = most + 0.1 * (most - least) + same
  const start = valued[0]!.time
  const span = Math.max(1, valued.at(-1)!.time - start)
  const inner = { width: width - plot.left - plot.right, height: plot.height - plot.top - plot.bottom }

  const points: TrendPoint[] = []
  let line = ''
  let joins = false
  for (const { time, value } of readings) {
    if (value === null) {
      joins = false
      continue
    }
    const x = round(plot.left + ((time - start) / span) * inner.width)
    const y = round(plot.top + (1 - (value - floor) / (ceiling - floor)) * inner.height)
    line += `${joins ? 'L' : 'M'}${x} ${y}`
    joins = true
    points.push({ x, y, time, value })
  }
  return { points, line }
}
