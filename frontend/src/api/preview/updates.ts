import { type CrashUpload, readCrashState, readUpdateState } from '../../records'
import { option } from './options'
import { emit, hoursAgo, now, pause } from './world'

const latest = {
  latestVersion: '1.3.0',
  notes:
    'Faster searches over many boards.\nThe review queue remembers where you were.\nFixed: résumés in Portuguese sometimes lost an accent.',
}
const starts: Record<string, object> = {
  ready: { status: 'ready', ...latest },
  notify: {
    status: 'available',
    action: 'download',
    note: 'This copy was unpacked by hand, so it can’t update itself.',
    ...latest,
  },
  uptodate: { status: 'up_to_date' },
  error: { status: 'error', error: 'the update server did not answer' },
  disabled: { status: 'disabled', enabled: false, disabledReason: 'This build has no update address.' },
  waiting: { status: 'waiting', ...latest },
  downloading: { status: 'downloading', progress: 0.42, ...latest },
}
let update = readUpdateState({
  currentVersion: '1.2.1',
  enabled: true,
  install: 'appimage',
  selfUpdate: true,
  lastChecked: hoursAgo(5),
  ...(starts[option('update')] ?? starts.uptodate),
})

const saved = option('crash') as CrashUpload | ''
let crash = readCrashState({
  upload: saved,
  count: saved ? 1 : 0,
  pending: saved ? 1 : 0,
  askNow: saved === 'ask',
  lastCrashAt: saved ? hoursAgo(7) : '',
  folder: '/home/ana/.local/share/quillon/crashes',
})

export const updateMethods = {
  GetUpdateState: () => update,
  CheckForUpdates: async () => {
    update = { ...update, status: 'checking' }
    emit('update:state', update)
    await pause(1_400)
    return (update = {
      ...update,
      status: update.latestVersion ? 'available' : 'up_to_date',
      error: '',
      lastChecked: now(),
    })
  },
  SetAutoUpdateCheck: (autoCheck: boolean) => (update = { ...update, autoCheck }),
  RestartToUpdate: async () => {
    await pause(1_000)
    throw 'the preview has nothing to restart'
  },
  OpenReleasePage: () => void globalThis.open?.('https://quillon.example/releases', '_blank', 'noopener'),
  GetCrashState: () => crash,
  SetCrashUpload: (upload: CrashUpload) =>
    (crash = { ...crash, upload, askNow: false, pending: upload === 'always' ? 0 : crash.pending }),
  DeleteCrashReports: () => (crash = { ...crash, count: 0, pending: 0, askNow: false }),
  ReportFrontendError: (error: { message: string }) => console.warn('Reported to the program:', error.message),
}
