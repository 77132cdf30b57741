import { messages } from '../messages'
import { Failure, failureText } from './failures'

/** An account failure as a sentence for the user. */
export function friendlyAccountError(failure: unknown): string {
  const texts = messages.account.store
  const { kind, about } = failure instanceof Failure ? failure : new Failure('')
  if (kind === 'unreachable' || kind === 'another_user') return failureText(failure)
  if (kind === 'too_many') return texts.tooMany
  if (kind === 'service_fault') return texts.serverError
  const said = (about || failureText(failure)).trim()
  const plain = messages.account.said[said.toLowerCase().replace(/\.$/, '')] ?? said
  const sentence = plain.charAt(0).toUpperCase() + plain.slice(1)
  return /[.!?]$/.test(sentence) ? sentence : `${sentence}.`
}

/** Whether a text can be an e-mail address: "ana@gmail,com" can't. */
export const isEmail = (text: string): boolean => /^[^\s@,;<>()]+@[^\s@,;<>().]+(?:\.[^\s@,;<>().]+)+$/.test(text.trim())

/** What is wrong with the address of a service; empty when it can be used. */
export function checkServiceAddress(text: string): string {
  const texts = messages.account.store
  if (!text.trim()) return texts.urlNeeded
  // A browser would also make an address of "https:example.com".
  if (!/^https?:\/\/[^/]/i.test(text.trim()) || !URL.canParse(text.trim())) return texts.fullAddress
  const address = new URL(text.trim())
  if (address.username || address.password) return texts.noLogin
  if (/[?#]/.test(text)) return texts.noQuery
  const isLocal = ['localhost', '127.0.0.1', '[::1]'].includes(address.hostname)
  return address.protocol === 'http:' && !isLocal ? texts.useHttps : ''
}

/** What is wrong with a development key; empty when it can be used, and for no key. */
export function checkDevKey(text: string): string {
  const key = text.trim()
  if (!key) return ''
  if (key.startsWith('ql_live_'))
    return /^ql_live_[A-Za-z0-9]{32}$/.test(key) ? '' : messages.account.store.keyIncomplete
  return key.length >= 32 ? '' : messages.account.store.notAKey
}
