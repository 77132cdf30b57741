import { applicationCount, num, plural } from './counts'

const moreApplications = (n: number) => plural(n, { one: '{n} more application', other: '{n} more applications' })

export const queue = {
  title: 'Review queue',
  lede: 'Dry run first: it fills each form and stops before submit.',
  capOf: (cap: number) => `of ${applicationCount(cap)} left today`,
  loadFailed: (error: string) => `Couldn't load the queue: ${error}`,
  loading: 'Loading the review queue…',
  emptyTitle: 'Nothing waiting for review',
  emptyMessage: 'Tailored jobs show up here, ready to send.',
  emptyNow: 'The queue is empty now.',
  browse: 'Browse jobs',
  listLabel: 'Queued applications',

  tickFirst: 'Tick what you want to try or send.',
  selected: (n: number) => `${num(n)} selected`,
  selectAll: (n: number) => `Select all ${num(n)}`,
  dryRunSelected: (n: number) => (n ? `Dry run selected (${num(n)})` : 'Dry run selected'),
  submitSelected: (n: number) => (n ? `Submit selected (${num(n)})…` : 'Submit selected…'),
  needDryRun: (needing: number, chosen: number, companies: string) =>
    `${
      chosen === 1 ? 'This one needs' : `${num(needing)} of the selected ${needing === 1 ? 'needs' : 'need'}`
    } a fresh dry run before Submit: ${companies}.`,
  needAnswers: (n: number, companies: string) =>
    `${plural(n, { one: '{n} application waits', other: '{n} applications wait' })} for answers that only you can confirm: ${companies}.`,
  andMore: (n: number) => `${num(n)} more`,
  capUsed: "Today's cap is used up. Dry runs still work; sending resumes tomorrow.",
  overCap: (left: number) =>
    `Only ${moreApplications(left)} can be sent today. Select ${num(left)} or fewer to submit.`,
  manual: (n: number) =>
    `${n === 1 ? 'One job needs' : `${num(n)} jobs need`} you to apply on the company site: use “Apply yourself”.`,

  showAll: (n: number) => `Show all ${num(n)}`,

  selectAria: (title: string, company: string) => `Select ${title} at ${company}`,
  titleMaybeSent: 'It may already have been sent; open it to check',
  titleCantFill: "The app can't fill this site's form; apply to it yourself",
  tagMaybeSent: 'May have been sent — check before retrying',
  appliedThrough: (source: string) => `Applied through ${source}`,
  appliedAlready: 'You applied to this already',
  titleAppliedThrough: 'You have applied to this opening already, through another posting of it',
  against: 'Not what you want now',
  titleAgainst: 'You changed what you want since it came into the queue. Auto mode leaves it to you; you can still send it',
  ready: 'Ready to send',
  strongMatch: 'Strong match',
  cantFill: "the app can't fill it",
  dryRun: 'Dry run',
  dryRunHidden: (title: string, company: string) => ` ${title} at ${company}`,
  applyYourself: 'Apply yourself',
  applyYourselfHidden: (company: string) => ` to ${company}`,
  preview: 'Preview',
  previewHidden: (company: string) => ` tailored resume for ${company}`,
  details: 'Details',

  modeSending: 'Sending',
  modeDryRun: 'Dry run',
  progressTitle: (mode: string, done: number, all: number) => `${mode}: ${num(done)} of ${num(all)}`,
  resultsTitle: (mode: string): string => (mode === 'submit' ? 'Submit results' : 'Dry run results'),
  stop: 'Stop',
  stopping: 'Stopping after the current step…',
  stopAgain: 'Stop again',
  clearResults: 'Clear results',
  hintStopping: "Stopping: the job in progress stops at its next step and the rest won't start. Nothing more is sent.",
  hintDryRun: 'Filling in each form in a browser window in the background. Nothing is submitted.',
  hintSending: 'Sending one at a time.',
  stage: {
    opening: 'Opening the form',
    filling: 'Filling in details',
    answering: 'Answering questions',
    uploading: 'Uploading files',
    // In a dry run: the file stays in the program's browser.
    attaching: 'Adding files',
    reviewing: 'Checking fields',
    submitting: 'Submitting',
    updating: "Checking for an update to the site's filler",
    code: 'The site emailed you a code: type it in the browser window and submit',
    done: 'Done',
    error: 'Stopped',
  },
  live: {
    wontStart: "Won't start",
    waiting: 'Waiting',
    stopped: 'Stopped',
    overCap: "Over today's cap; not sent",
    maybeSent: 'May have been sent — check your email/ATS',
    blocked: 'Blocked, not sent',
  },
  startFailed: (mode: string, error: string) =>
    `${mode === 'submit' ? "Sending couldn't start" : "The dry run couldn't start"}: ${error}`,
  runAgain: 'Run again',
  reviewSendAgain: 'Review and send again…',
  noResults: 'No results came back.',
  tally: {
    sent: (n: number) => `${num(n)} sent`,
    filled: (n: number) => `${num(n)} filled in`,
    failed: (n: number) => `${num(n)} failed`,
    overCap: (n: number) => `${num(n)} over today's cap`,
    blocked: (n: number) => `${num(n)} blocked`,
    maybeSent: (n: number) => `${num(n)} may have been sent`,
    leftToFinish: (n: number) => `${num(n)} sent with one more step for you`,
    stopped: (n: number) => `${num(n)} stopped`,
  },
  youStopped: 'You stopped the batch.',
  stoppedSubmit: "Jobs that weren't sent stay in the queue.",
  stoppedDryRun: "Jobs it didn't reach keep their earlier dry-run state.",
  notSent: 'Not sent:',
  blockedNote: (n: number) =>
    `${applicationCount(n)} ${n === 1 ? 'was' : 'were'} blocked before sending. Open ${
      n === 1 ? 'its result' : 'each result'
    } below for what to do first.`,
  maybeSentTitle: 'May have been sent — check your email/ATS before retrying.',
  maybeSentNote: (n: number) =>
    `${plural(n, {
      one: '{n} submit was',
      other: '{n} submits were',
    })} clicked but no confirmation came back. ${n === 1 ? "It's" : "They're"} kept out of the queue so nothing goes twice.`,
  overCapNote: (n: number, cap: string) =>
    `${applicationCount(n)} ${n === 1 ? "wasn't" : "weren't"} sent: today's cap${
      cap && ` of ${cap}`
    } is reached. ${n === 1 ? 'It stays' : 'They stay'} in the queue for tomorrow.`,
  wentThrough: (n: number) => plural(n, { one: '{n} dry run went through.', other: '{n} dry runs went through.' }),
  checkThenSend: 'Check the highlighted fields, then send.',
  submitThese: (n: number) => (n === 1 ? 'Submit it…' : `Submit these ${num(n)}…`),

  expiry: {
    check: 'Check for expired',
    checkTitle: 'Looks up each posting on its job board. Expired ones leave the queue; their resumes are kept.',
    checking: (done: number, all: number) => `Checking ${num(done)} of ${num(all)}…`,
    stop: 'Stop',
    stopHidden: ' checking for expired postings',
    result: (cancelled: boolean, checked: number, all: number, expired: number, unknown: number) =>
      `${cancelled ? `Stopped at ${num(checked)} of ${num(all)}` : `Checked ${num(checked)}`} · ${
        [expired && `${num(expired)} expired`, unknown && `${num(unknown)} couldn't be checked`]
          .filter(Boolean)
          .join(', ') || 'none expired'
      }`,
    undo: 'Undo',
    undoHidden: (n: number) => `: put ${n === 1 ? 'the expired job' : `the ${num(n)} expired jobs`} back in the queue`,
    undone: (n: number) => (n ? `${num(n)} back in the queue.` : 'None came back: they changed since.'),
    see: 'See them',
    failed: (error: string) => `Couldn't check the queue: ${error}`,
    undoFailed: (error: string) => `Couldn't put them back: ${error}`,
  },
}
