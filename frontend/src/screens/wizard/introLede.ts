import { has } from '../../api/bridge'
import { messages } from '../../messages'

/** What the program does, in two sentences that are true of this one. */
export const introLede = (): string =>
  has('ApplyJobs') ? messages.wizard.intro.lede : messages.wizard.withoutSending.lede
