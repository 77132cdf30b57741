/**
 * The preview's switches, read from the page's address. Lists are separated by commas.
 *
 * sample     full: an app in use · empty: set up, nothing found yet · failing: set up, requests fail
 * onboarded  the first run is done; `sample` implies it
 * fail       methods that fail once
 * broken     methods that fail until the page calls `repairCalls()`
 * slow       methods that take 3 seconds longer; with `hold` until the page calls `releaseSlowCalls()`
 * pace       how long runs, batches and imports take, as a factor: 0.1 hurries, 10 gives time to look
 * without    methods that this program doesn't offer
 * resume     same: an imported résumé brings nothing new
 * many       this many times the sample jobs (1 to 1,000)
 * queued     this many jobs wait in the review queue
 * picks      none, stale: the state of the picked boards
 * lastrun    interrupted
 * run        empty: a new search finds nothing
 * account    signedout, none, invalid, suspended
 * signin     cancel, timeout, fail: how signing in with the browser ends
 * google     off: no provider to sign in with
 * password   none: the account has no password
 * signup     link: the address is confirmed by link after 5 seconds
 * dev        1: sign-up and reset answer their links and codes, and the account's advanced settings show
 * update     ready, notify, uptodate, error, disabled, waiting, downloading
 * crash      ask, always, never: one crash report is saved
 * integrations  updates, beta, signin, downloading, unavailable, disabled, reset, trust, clock, offline, failed,
 *            unconfirmed: the state of what fills in forms
 * interviewed  days since the last interview; 90 make the next one due
 * sync       conflict, whole, other, restored, deleted, error: the state of the profile's copy in the account
 * linkedin   none: the LinkedIn profile wasn't read · noabout: it has no About text · suggested: suggestions are there
 * signin-linkedin  checkpoint, captcha, signed_out: LinkedIn wants to see the user
 * other-linkedin  the LinkedIn account is in another name
 * hold-linkedin  LinkedIn showed a warning
 * catchup    the profile came from the account, without a résumé
 * guide      the guided tour offers itself, as it does after the first run
 * obstacle   account, signin, captcha, requirements, answers, code, silent: what every application meets with
 * auto       on, paused, consent: the state of automatic mode
 * autostep   choosing, dry_run, submit: what it is at; without it, it waits to be woken
 */
const search = new URLSearchParams(globalThis.location?.search ?? '')

export const option = (name: string): string => search.get(name) ?? ''
export const isSet = (name: string): boolean => search.has(name)
export const names = (name: string): Set<string> => new Set(option(name).split(',').filter(Boolean))

export function count(name: string, fallback: number, most: number): number {
  const value = Number(search.get(name) ?? fallback)
  return Number.isInteger(value) ? Math.min(most, Math.max(0, value)) : fallback
}

export const sample = option('sample') as 'full' | 'empty' | 'failing' | ''
export const isOnboarded = sample !== '' || isSet('onboarded')
