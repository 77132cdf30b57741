import { expect, it } from 'vitest'
import { checkSearch, isSameSearch, newSearch, parseSearch, searchSlug } from './searches'

it('keeps a search in a slug and reads it back', () => {
  const search = { ...newSearch(), q: '  C++  engineer & São~Paulo* ', location: 'São Paulo', gl: 'BR', lrad: 25 }
  const slug = searchSlug(search)
  expect(slug).toBe('gl=br&location=S%C3%A3o+Paulo&lrad=25&pages=2&q=C%2B%2B+engineer+%26+S%C3%A3o%7EPaulo*')
  expect(searchSlug(parseSearch(slug))).toBe(slug)
  expect(parseSearch('q=x')).toMatchObject({ pages: 2, lrad: 0 })
  expect(checkSearch(parseSearch('q=x&pages=abc'))).toHaveProperty('pages')
})

it.each([
  [{ q: ' ' }, 'q'],
  [{ q: 'é'.repeat(201) }, 'q'],
  [{ q: 'a\u0007b' }, 'q'],
  [{ location: 'x'.repeat(101) }, 'location'],
  [{ gl: 'deu' }, 'gl'],
  [{ hl: 'english' }, 'hl'],
  [{ lrad: 501 }, 'lrad'],
  [{ lrad: 1.5 }, 'lrad'],
  [{ pages: 0 }, 'pages'],
])('refuses %j', (change, field) => {
  expect(Object.keys(checkSearch({ ...newSearch(), q: 'cook', ...change }))).toEqual([field])
})

it('accepts the limits and knows the same search again', () => {
  expect(checkSearch({ q: 'é'.repeat(200), location: '', gl: ' DE ', hl: 'pt-br', lrad: 500, pages: 10 })).toEqual({})
  const one = { ...newSearch(), q: 'Backend Engineer', location: 'berlin' }
  expect(isSameSearch(one, { ...one, q: 'backend  engineer', location: 'Berlin', pages: 3 })).toBe(true)
  expect(isSameSearch(one, { ...one, gl: 'de' })).toBe(false)
})
