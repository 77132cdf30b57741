import { wording } from '../format'

export const { num, plural } = wording('pt-BR')

export const jobCount = (n: number) => plural(n, { one: '{n} vaga', other: '{n} vagas' })
export const companyCount = (n: number) => plural(n, { one: '{n} empresa', other: '{n} empresas' })
export const applicationCount = (n: number) => plural(n, { one: '{n} candidatura', other: '{n} candidaturas' })
export const answerCount = (n: number) => plural(n, { one: '{n} resposta', other: '{n} respostas' })
export const roleCount = (n: number) => plural(n, { one: '{n} cargo', other: '{n} cargos' })
export const searchCount = (n: number) => plural(n, { one: '{n} busca', other: '{n} buscas' })
export const dayCount = (n: number) => plural(n, { one: '{n} dia', other: '{n} dias' })

/** "a", "a e b", "a, b e c". */
export function listOf(items: string[]): string {
  if (items.length < 2) return items.join('')
  return `${items.slice(0, -1).join(', ')} e ${items[items.length - 1]}`
}
