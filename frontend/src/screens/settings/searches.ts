import { reactive } from 'vue'
import { messages } from '../../messages'
import type { Board } from '../../records'
import { fields, num, text } from '../../records/readers'
import { keepDraft } from '../../stores/unsaved'

// A Google Jobs search lives in a board's slug as a query string.

export const googleJobs = 'google_jobs'

export interface SearchQuery {
  q: string
  location: string
  /** Country and language codes. */
  gl: string
  hl: string
  /** Radius in km, 0 for any distance. */
  lrad: number
  /** Pages of ten jobs that a run reads. */
  pages: number
}

export const searchLimits = { q: 200, location: 100, lrad: 500, pages: 10 }

export const newSearch = (): SearchQuery => ({ q: '', location: '', gl: '', hl: '', lrad: 0, pages: 2 })

/** The search in the open form, with the slug of the one that it changes. It outlives the screen and the window. */
export const searchForm = reactive({ open: null as { slug: string; search: SearchQuery } | null })
keepDraft('search', {
  typed: () => searchForm.open,
  restore: (kept) => {
    const { q, location, gl, hl, lrad, pages } = fields(kept.search)
    const search = {
      q: text(q),
      location: text(location),
      gl: text(gl),
      hl: text(hl),
      lrad: num(lrad),
      pages: num(pages, 2),
    }
    searchForm.open = { slug: text(kept.slug), search }
  },
  forget: () => (searchForm.open = null),
})

export function parseSearch(slug: string): SearchQuery {
  const given = new URLSearchParams(slug.trim())
  const text = (name: string) => given.get(name) ?? ''
  const number = (name: string, without: number) => (text(name).trim() === '' ? without : Number(text(name)))
  return {
    q: text('q'),
    location: text('location'),
    gl: text('gl'),
    hl: text('hl'),
    lrad: number('lrad', 0),
    pages: number('pages', 2),
  }
}

const oneLine = (text: string) => text.replace(/\s+/g, ' ').trim()

export function normalised(search: SearchQuery): SearchQuery {
  return {
    ...search,
    q: oneLine(search.q),
    location: oneLine(search.location),
    gl: search.gl.trim().toLowerCase(),
    hl: search.hl.trim().toLowerCase(),
  }
}

/** The slug under which the program keeps a search: always the same text for the same search. */
export function searchSlug(search: SearchQuery): string {
  const { q, location, gl, hl, lrad, pages } = normalised(search)
  const slug = new URLSearchParams()
  if (gl) slug.set('gl', gl)
  if (hl) slug.set('hl', hl)
  if (location) slug.set('location', location)
  if (lrad > 0) slug.set('lrad', String(lrad))
  slug.set('pages', String(pages))
  slug.set('q', q)
  return slug.toString()
}

/** The name of such a board, the same in every language. */
export const searchCompany = (search: SearchQuery): string => `Search: ${normalised(search).q}`

type SearchErrors = Partial<Record<keyof SearchQuery, string>>

const length = (text: string) => [...text].length
const hasControl = (text: string) => /\p{Cc}/u.test(text)
const isWhole = (value: number, min: number, max: number) => Number.isInteger(value) && value >= min && value <= max

export function checkSearch(search: SearchQuery): SearchErrors {
  const texts = messages.boards.google.errors
  const { q, location, gl, hl, lrad, pages } = normalised(search)
  const errors: SearchErrors = {}
  if (!q) errors.q = texts.q
  else if (length(q) > searchLimits.q) errors.q = texts.tooLong(searchLimits.q)
  else if (hasControl(q)) errors.q = texts.control
  if (length(location) > searchLimits.location) errors.location = texts.tooLong(searchLimits.location)
  else if (hasControl(location)) errors.location = texts.control
  if (gl && !/^[a-z]{2}$/.test(gl)) errors.gl = texts.gl
  if (hl && !/^[a-z]{2,3}(-[a-z0-9]{2,4})?$/.test(hl)) errors.hl = texts.hl
  if (!isWhole(lrad, 0, searchLimits.lrad)) errors.lrad = texts.lrad(searchLimits.lrad)
  if (!isWhole(pages, 1, searchLimits.pages)) errors.pages = texts.pages(searchLimits.pages)
  return errors
}

export const isSound = (search: SearchQuery): boolean => Object.keys(checkSearch(search)).length === 0

/** The pages to read don't make another search of it. */
export function isSameSearch(a: SearchQuery, b: SearchQuery): boolean {
  const key = (search: SearchQuery) => {
    const { q, location, gl, hl, lrad } = normalised(search)
    return JSON.stringify([q.toLowerCase(), location.toLowerCase(), gl, hl, lrad])
  }
  return key(a) === key(b)
}

/** The program's own searches for remote work end in that word, whatever the user's language. */
export function searchName(board: Board, search: SearchQuery): string {
  const { q } = normalised(search)
  if (!q) return messages.boards.google.noQuery
  return board.auto ? q.replace(/ remote$/, ` ${messages.jobs.workMode.remote.toLowerCase()}`) : q
}

export function searchSummary(search: SearchQuery): string {
  const texts = messages.boards.google
  const { location, gl, lrad, pages } = normalised(search)
  return [
    location || texts.anywhere,
    gl.toUpperCase(),
    lrad > 0 ? `${lrad} km` : '',
    Number.isNaN(pages) ? '' : texts.pageCount(pages),
  ]
    .filter(Boolean)
    .join(' · ')
}

export const isSearch = (board: Board): boolean => board.source === googleJobs

/** What the user changes is his from then on: the program no longer replaces it. */
export function setEnabled(board: Board, on: boolean): void {
  board.enabled = on
  delete board.auto
  delete board.note
}
