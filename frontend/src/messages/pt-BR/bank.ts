import type { bank as en } from '../en/bank'

export const bank: typeof en = {
  project: (project) => `Projeto: ${project}`,
}
