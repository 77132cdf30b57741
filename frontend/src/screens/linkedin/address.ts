import { messages } from '../../messages'

const hosts = ['linkedin.com', 'www.linkedin.com']

/** What is wrong with the address of somebody's profile; none is fine. */
export function addressProblem(typed: string): string {
  const texts = messages.outreach.form
  const address = typed.trim()
  if (!address) return ''
  if (address.length > 500) return texts.addressLong
  let url: URL
  try {
    url = new URL(address)
  } catch {
    return texts.addressWrong
  }
  if (url.protocol !== 'https:' || !hosts.includes(url.hostname.toLowerCase())) return texts.addressWrong
  return url.username || url.password || url.port ? texts.addressPlain : ''
}
