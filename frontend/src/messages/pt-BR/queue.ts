import type { queue as en } from '../en/queue'

export const queue: typeof en = {
  runAgain: 'Outro lote está em andamento. Rode este de novo quando ele terminar.',
}
