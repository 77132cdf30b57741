import {
  readAdapterUpdate,
  readApplyProgress,
  readAssistState,
  readAutoStatus,
  readBreakage,
  readCrashState,
  readExpiryCheck,
  readLinkedInBackground,
  readPipelineProgress,
  readSyncResult,
  readUpdateState,
} from '../records'
import { text } from '../records/readers'
import { listen } from './bridge'

/** Every event of the program that the page listens to, with the reader of what it carries. */
export const appEvents = {
  'jobs:changed': () => undefined,
  'answers:changed': () => undefined,
  'pipeline:progress': readPipelineProgress,
  'queue:expiry': readExpiryCheck,
  'apply:progress': readApplyProgress,
  'apply:breakage': readBreakage,
  'apply:adapter-update': readAdapterUpdate,
  'auto:status': readAutoStatus,
  'profile:sync': readSyncResult,
  'linkedin:status': (payload: unknown) => text(payload),
  'linkedin:assist': readAssistState,
  'linkedin:background': readLinkedInBackground,
  'resume:status': (payload: unknown) => text(payload),
  'update:state': readUpdateState,
  'crash:state': readCrashState,
}
type AppEvent = keyof typeof appEvents

/** Listens to an event of the program; answers the function that ends it. */
export function onAppEvent<Name extends AppEvent>(
  event: Name,
  handler: (payload: ReturnType<(typeof appEvents)[Name]>) => void,
): () => void {
  const read = appEvents[event] as (payload: unknown) => ReturnType<(typeof appEvents)[Name]>
  return listen(event, (payload) => handler(read(payload)))
}
