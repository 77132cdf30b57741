import {
  counts,
  fields,
  flag,
  flagUnlessOff,
  list,
  maybe,
  maybeText,
  nonZero,
  num,
  oneOf,
  text,
  texts,
} from './readers'
import { applicationStatuses } from './applying'
import { jobStatuses, readJobViews } from './jobs'

/** What a search counts its errors by; the page decides by these, never by a text. */
export const runTroubles = [
  'board_unread',
  'no_web_search',
  'site_busy',
  'unreachable',
  'another_user',
  'signed_out',
  'invalid_key',
  'suspended',
] as const

/** The record of one search through the boards. */
export const readPipelineRun = (value: unknown) => {
  const from = fields(value)
  return {
    id: num(from.id),
    startedAt: text(from.startedAt),
    finishedAt: text(from.finishedAt),
    boards: num(from.boards),
    fetched: num(from.fetched),
    newJobs: num(from.newJobs),
    filtered: num(from.filtered),
    aiFiltered: num(from.aiFiltered),
    scored: num(from.scored),
    tailored: num(from.tailored),
    queued: num(from.queued),
    aiCalls: num(from.aiCalls),
    errors: texts(from.errors),
    troubles: counts(from.troubles, runTroubles),
    cancelled: flag(from.cancelled),
    interrupted: flag(from.interrupted),
    boardsDone: num(from.boardsDone),
    boardsSkipped: num(from.boardsSkipped),
    details: num(from.details),
  }
}
export type PipelineRun = ReturnType<typeof readPipelineRun>

/** Payload of "pipeline:progress". The stages "done", "cancelled" and "error" end a run. */
export const readPipelineProgress = (value: unknown) => {
  const from = fields(value)
  return {
    runId: num(from.runId),
    stage: text(from.stage),
    done: num(from.done),
    total: num(from.total),
    message: text(from.message),
    boardsDone: num(from.boardsDone),
    boardsTotal: num(from.boardsTotal),
    found: num(from.found),
    passed: num(from.passed),
    scored: num(from.scored),
  }
}
export type PipelineProgress = ReturnType<typeof readPipelineProgress>

export const readDashboard = (value: unknown) => {
  const from = fields(value)
  return {
    counts: counts(from.counts, jobStatuses),
    applicationsByStatus: counts(from.applicationsByStatus, applicationStatuses),
    appliedToday: num(from.appliedToday),
    dailyCap: num(from.dailyCap),
    approvalMode: text(from.approvalMode),
    lastRun: maybe(from.lastRun, readPipelineRun),
    running: flag(from.running),
    autoThreshold: num(from.autoThreshold),
    nextRunAt: maybeText(from.nextRunAt),
    /** The newest jobs whose last attempt to apply failed. */
    failed: readJobViews(from.failed),
    /** Applied to since yesterday morning. */
    sentLately: readJobViews(from.sentLately),
  }
}
export type Dashboard = ReturnType<typeof readDashboard>

/** A job board or, for the source "google_jobs", a search; members are left out when they say nothing. */
export interface Board {
  source: string
  slug: string
  company: string
  enabled: boolean
  /** The program manages this entry: it chose the board or made the search from the profile. */
  auto?: true
  note?: string
  picked?: true
  industry?: string
  found?: string
}

export const readBoard = (value: unknown): Board => {
  const from = fields(value)
  const board: Board = {
    source: text(from.source),
    slug: text(from.slug),
    company: text(from.company),
    enabled: flag(from.enabled),
  }
  if (flag(from.auto)) {
    board.auto = true
    if (board.source === 'google_jobs' && text(from.note)) board.note = text(from.note)
  }
  if (flag(from.picked)) board.picked = true
  if (text(from.industry)) board.industry = text(from.industry)
  if (text(from.found)) board.found = text(from.found)
  return board
}

export const readBoardPicks = (value: unknown) => {
  const from = fields(value)
  return {
    count: num(from.count),
    learned: num(from.learned),
    families: texts(from.families),
    countries: texts(from.countries),
    status: oneOf(from.status, ['stale', 'none'] as const, '' as const),
    updatedAt: text(from.updatedAt),
  }
}
export type BoardPicks = ReturnType<typeof readBoardPicks>

/**
 * The settings of the job search. Members that the interface doesn't know are dropped on purpose: sent
 * back unread, they would overrule what the user chose here.
 */
export const readSettings = (value: unknown) => {
  const from = fields(value)
  const picks = maybe(from.picks, readBoardPicks)
  return {
    ...(picks ? { picks } : {}),
    boards: list(from.boards, readBoard),
    autoRun: flag(from.autoRun),
    runEveryHours: nonZero(from.runEveryHours, 6),
    maxScorePerRun: num(from.maxScorePerRun, 200),
    maxTailorPerRun: num(from.maxTailorPerRun, 10),
    minScoreToTailor: num(from.minScoreToTailor, 70),
    aiTriage: flagUnlessOff(from.aiTriage),
    triageExcludeAgencies: flag(from.triageExcludeAgencies),
  }
}
export type Settings = ReturnType<typeof readSettings>

/** A company board that a search by name found. */
export interface FoundBoard {
  source: string
  slug: string
  company: string
  industry?: string
  found?: string
}

export const readFoundBoards = (value: unknown): FoundBoard[] =>
  list(value, (entry) => {
    const from = fields(entry)
    const board: FoundBoard = {
      source: text(from.source),
      slug: text(from.slug),
      company: text(from.company),
    }
    if (text(from.industry)) board.industry = text(from.industry)
    if (text(from.found)) board.found = text(from.found)
    return board
  }).filter((board) => board.source && board.slug)
