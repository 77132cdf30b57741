import { expect, it } from 'vitest'
import { createActiveTime } from './activeTime'

it('counts each moment once, up to a minute after the last input', () => {
  const reports: string[] = []
  const time = createActiveTime((seconds, trigger) => reports.push(`${seconds} ${trigger}`))

  time.input(0)
  time.input(30) // 30 s, the overlap counts once
  time.input(500) // a minute more, then a long pause
  time.leave(505, 'blur')
  expect(reports).toEqual(['95 blur'])

  time.input(600)
  time.leave(605, 'blur') // below ten seconds nothing is sent, and nothing is lost
  expect(reports).toHaveLength(1)

  for (let second = 1_000; second <= 1_330; second += 10) time.input(second)
  expect(time.look(1_330)).toBe(300 - 35)
  time.leave(1_330, 'quit')
  expect(reports.slice(1)).toEqual(['300 interval', '35 quit'])
})
