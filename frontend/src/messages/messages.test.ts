import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterEach, describe, expect, it } from 'vitest'
import { formatDateTime, languageStore, messages, messageTables, normalizeLanguage } from '.'
import { wording } from './format'

type Leaf = { path: string; en: unknown; pt: unknown }

/** Where the tables differ: English names these by their keys. */
const onlyPortuguese = ['profile.gap.fields', 'answers.usual', 'account.said', 'jobs.employment']

function kindOf(value: unknown): string {
  return Array.isArray(value) ? 'list' : typeof value
}

const problems: string[] = []
const leaves: Leaf[] = []

function compare(en: unknown, pt: unknown, path: string): void {
  if (onlyPortuguese.includes(path)) return
  if (kindOf(en) !== kindOf(pt)) {
    problems.push(`${path}: ${kindOf(en)} in English, ${kindOf(pt)} in Portuguese`)
  } else if (typeof en === 'object' && en !== null && pt !== null) {
    const [here, there] = [en as Record<string, unknown>, pt as Record<string, unknown>]
    for (const key of new Set([...Object.keys(here), ...Object.keys(there)])) {
      if (!(key in here) || !(key in there)) problems.push(`${path}.${key}: missing in one language`)
      else compare(here[key], there[key], path ? `${path}.${key}` : key)
    }
  } else {
    leaves.push({ path, en, pt })
  }
}
compare(messageTables.en, messageTables['pt-BR'], '')

type Message = (...values: unknown[]) => string

/** What a message is called with: texts, numbers and lists, as its parameters may be any of them. */
const samples: ((n: number) => unknown)[][] = [
  [(n) => `«${n}»`],
  ...[0, 1, 2, 1234].map((value) => [(n: number) => (n === 0 ? value : value + n)]),
  [(n) => [`«${n}»`]],
  [(n) => [`«${n}»`, `«${n}b»`]],
]

function answers(message: Message, values: unknown[]): string | null {
  try {
    const text = message(...values)
    return typeof text === 'string' ? text : null
  } catch {
    return null
  }
}

const markersIn = (text: string) => [...new Set(text.match(/«\d+b?»/g))].sort().join(' ')
const edges = (text: string) => [/^\s/.test(text), /\s$/.test(text), /: $/.test(text)].join()

/** Texts that are the same word in both languages. */
const sameInBoth = new Set(
  readFileSync(join(import.meta.dirname, 'same-in-both.txt'), 'utf8')
    .trim()
    .split('\n'),
)

describe('message tables', () => {
  it('have the same shape in both languages', () => {
    for (const { path, en, pt } of leaves) {
      if (typeof en !== 'function') continue
      if (en.length !== (pt as Message).length) problems.push(`${path}: another number of parameters`)
    }
    expect(problems).toEqual([])
  })

  it('say the same values and never leave a hole', () => {
    const found: string[] = []
    for (const { path, en, pt } of leaves) {
      if (typeof en !== 'function') continue
      let understood = false
      for (const [sample] of samples) {
        const values = Array.from({ length: en.length }, (_, n) => sample!(n))
        const [here, there] = [answers(en as Message, values), answers(pt as Message, values)]
        if (here === null && there === null) continue
        if (here === null || there === null) {
          found.push(`${path}: fails in one language for ${JSON.stringify(values)}`)
          continue
        }
        understood = true
        if (markersIn(here) !== markersIn(there)) found.push(`${path}: "${here}" / "${there}"`)
        if (edges(here) !== edges(there)) found.push(`${path}: blanks at the ends differ`)
        // A text given for a number reads as NaN, which only the other samples can judge.
        if (typeof values[0] === 'number' && /undefined|null|NaN|\[object|\{n\}/.test(here + there)) {
          found.push(`${path}: "${here}" / "${there}"`)
        }
      }
      if (!understood) found.push(`${path}: answers no text`)
    }
    expect(found).toEqual([])
  })

  it('are translated, with the blanks that fragments need', () => {
    const found: string[] = []
    for (const { path, en, pt } of leaves) {
      if (typeof en !== 'string' || typeof pt !== 'string') continue
      if (edges(en) !== edges(pt)) found.push(`${path}: blanks at the ends differ`)
      if (en === pt && en !== '' && !sameInBoth.has(en)) found.push(`${path}: "${en}" isn't translated`)
      if (en === '' || pt === '') found.push(`${path}: empty`)
    }
    expect(found).toEqual([])
  })

  it('hold every text that the interface asks for', () => {
    const source = join(import.meta.dirname, '..')
    const files = readdirSync(source, { recursive: true, encoding: 'utf8' }).filter((name) =>
      /(?<!\.test)\.(ts|vue)$/.test(name),
    )
    const missing: string[] = []
    for (const file of files) {
      for (const [, path] of readFileSync(join(source, file), 'utf8').matchAll(/\bmessages((?:\.[a-zA-Z_]\w*)+)/g)) {
        const keys = path!.slice(1).split('.')
        let value: unknown = messageTables.en
        for (const key of keys) {
          if (kindOf(value) !== 'object') break // A method of a text or list follows.
          value = (value as Record<string, unknown>)[key]
          if (value === undefined) {
            missing.push(`${file}: messages${path}`)
            break
          }
        }
      }
    }
    expect(missing).toEqual([])
  })
})

describe('language', () => {
  afterEach(() => {
    languageStore.id = 'en'
  })

  it('counts in both languages', () => {
    const forms = { one: '{n} x', other: '{n} xs' }
    const text = (language: 'en' | 'pt-BR') => [0, 1, 2, 1234, 1_000_000].map((n) => wording(language).plural(n, forms))
    expect(text('en')).toEqual(['0 xs', '1 x', '2 xs', '1,234 xs', '1,000,000 xs'])
    expect(text('pt-BR')).toEqual(['0 xs', '1 x', '2 xs', '1.234 xs', '1.000.000 xs'])
    expect(wording('en').plural(0, { zero: 'none', ...forms })).toBe('none')
  })

  it('recognises Portuguese in any spelling', () => {
    const of = Object.fromEntries(
      ['pt', 'pt_PT', 'PT-br', ' pt.UTF-8', 'ptx', 'de', ''].map((t) => [t, normalizeLanguage(t)]),
    )
    expect(of).toEqual({
      pt: 'pt-BR',
      pt_PT: 'pt-BR',
      'PT-br': 'pt-BR',
      ' pt.UTF-8': 'pt-BR',
      ptx: 'en',
      de: 'en',
      '': 'en',
    })
  })

  it('follows the current language, and shows no date for what is none', () => {
    expect(messages.common.cancel).toBe('Cancel')
    languageStore.id = 'pt-BR'
    expect(messages.common.cancel).toBe('Cancelar')
    expect(Object.keys(messages)).toContain('common')
    expect([formatDateTime(''), formatDateTime('soon'), formatDateTime(null)]).toEqual(['', '', ''])
  })
})
