import {
  type ApplicationStatus,
  type ApplyMode,
  type BankEntry,
  type FieldResult,
  type Interview,
  type InterviewTurn,
  type JobFilter,
  type LearnedAnswer,
  type ManualJobInput,
  type Profile,
  type Recruiter,
  type RecruiterSearch,
  type ResumeDecision,
  type Settings,
  readAcceptanceCheck,
  readAccount,
  readAccountCheck,
  readAccountDetails,
  readAccountSession,
  readAnswerSheetRow,
  readApplication,
  readApplyRun,
  readApplyYourselfJob,
  readWaitingJob,
  readAssistState,
  readAutoStatus,
  readBankEntry,
  readBankStatus,
  readCommonQuestions,
  readDashboard,
  readDraftedAnswer,
  readExpiryCheck,
  readFieldAnswer,
  readFoundBoards,
  readFoundRecruiter,
  readImportResult,
  readInterview,
  readInterviewStep,
  readJobDetail,
  readJobFollowUp,
  readJobPage,
  readJobView,
  readJobViews,
  readLinkedInBackground,
  readLinkedInBaseline,
  readLinkedInJobResult,
  readLinkedInJobsImport,
  readLinkedInOpenNext,
  readLinkedInStats,
  readLinkedInSuggestions,
  readManualAnswer,
  readManualAnswers,
  readManualJobResult,
  readOnboardingState,
  readOutreachDraft,
  readPendingSignUp,
  readPipelineRun,
  readPlatformIntegrations,
  readProfileAnswer,
  readProfileGaps,
  readQuestionInbox,
  readRecruiterSearchResult,
  readResumeApplyResult,
  readResumeReview,
  readSettings,
  readSignInOptions,
  readSignUpResult,
  readSyncResult,
  readSyncStatus,
  readTailored,
  readWriteResult,
} from '../records'
import { fields, list, maybe, num, text, texts } from '../records/readers'
import { call } from './bridge'

const nothing = () => undefined

/** The record without the named members that are empty: the program reads an empty time as a wrong one. */
function withoutEmpty<T extends object>(record: T, ...keys: (keyof T)[]): Partial<T> {
  const copy: Partial<T> = { ...record }
  for (const key of keys) if (!copy[key]) delete copy[key]
  return copy
}

/**
 * Every method of the program that the interface calls, under its name with a small first letter. An entry
 * passes its arguments on, reads the answer into a record, and fails with the text to show. Nothing is
 * retried here.
 */
export const appApi = {
  // First run and profile
  getState: () => call('GetState', readOnboardingState),
  saveProfile: (profile: Profile) => call('SaveProfile', readOnboardingState, profile),
  prefillExclusions: () => call('PrefillExclusions', readOnboardingState),
  importResume: () => call('ImportResume', readImportResult),
  previewResumeImport: () => call('PreviewResumeImport', readResumeReview),
  applyResumeImport: (token: string, decisions: ResumeDecision[]) =>
    call('ApplyResumeImport', readResumeApplyResult, token, decisions),
  cancelResumeImport: (token: string) => call('CancelResumeImport', nothing, token),
  undoResumeImport: () => call('UndoResumeImport', readOnboardingState),
  connectLinkedIn: () => call('ConnectLinkedIn', readImportResult),
  resolveLinkedInMember: (choice: 'use' | 'leave') => call('ResolveLinkedInMember', readImportResult, choice),
  undoLinkedInImport: () => call('UndoLinkedInImport', readOnboardingState),
  cancelLinkedIn: () => call('CancelLinkedIn', nothing),
  setStep: (step: string) => call('SetStep', nothing, step),
  skipSource: (source: 'linkedin' | 'resume') => call('SkipSource', nothing, source),
  completeOnboarding: () => call('CompleteOnboarding', nothing),
  reopenOnboarding: () => call('ReopenOnboarding', nothing),
  dismissCatchUp: () => call('DismissCatchUp', nothing),
  suggestRoles: (profile: Profile) => call('SuggestRoles', texts, profile),
  reviewProfile: () => call('ReviewProfile', readProfileGaps),
  dismissGap: (id: string) => call('DismissGap', nothing, id),
  defaultAnswers: () => call('DefaultAnswers', (answer) => list(answer, readProfileAnswer)),

  // Questions of application forms
  commonQuestions: () => call('CommonQuestions', readCommonQuestions),
  saveFieldAnswers: (answers: LearnedAnswer[]) => call('SaveFieldAnswers', readOnboardingState, answers),
  getQuestionInbox: () => call('GetQuestionInbox', readQuestionInbox),
  /** By the question's id, or by one of the keys of `lib/profile`. */
  skipInboxQuestion: (key: string) => call('SkipInboxQuestion', nothing, key),
  skippedQuestions: () => call('SkippedQuestions', texts),
  /** How each of the fields would be filled in now. The job may be empty. */
  fieldAnswersNow: (jobId: string, asked: FieldResult[]) =>
    call('FieldAnswersNow', (answer) => list(answer, readFieldAnswer), jobId, asked),
  draftAnswer: (asked: { jobId: string; question: string; fieldType: string; options: string[]; maxLength: number }) =>
    call('DraftAnswer', readDraftedAnswer, asked),

  // The experience bank
  listAchievements: () => call('ListAchievements', (answer) => list(answer, readBankEntry)),
  saveAchievement: (entry: BankEntry) =>
    call('SaveAchievement', readBankEntry, withoutEmpty(entry, 'createdAt', 'updatedAt')),
  confirmAchievement: (entry: BankEntry) =>
    call('ConfirmAchievement', readBankEntry, withoutEmpty(entry, 'createdAt', 'updatedAt')),
  deleteAchievement: (id: string) => call('DeleteAchievement', nothing, id),
  getBankStatus: () => call('GetBankStatus', readBankStatus),
  interviewStep: (turns: InterviewTurn[], finish: boolean) => call('InterviewStep', readInterviewStep, turns, finish),

  // Site integrations: each answers what there is to see afterwards
  getPlatformIntegrations: () => call('GetPlatformIntegrations', readPlatformIntegrations),
  checkPlatformIntegrationUpdates: () => call('CheckPlatformIntegrationUpdates', readPlatformIntegrations),
  /** Installs the version that the user was shown, and no other. */
  updatePlatformIntegration: (id: string, digest: string, policy: string) =>
    call('UpdatePlatformIntegration', readPlatformIntegrations, id, digest, policy),
  retryPlatformIntegration: (id: string) => call('RetryPlatformIntegration', readPlatformIntegrations, id),
  updateAllPlatformIntegrations: () => call('UpdateAllPlatformIntegrations', readPlatformIntegrations),
  resetPlatformIntegrationCache: () => call('ResetPlatformIntegrationCache', readPlatformIntegrations),
  setPlatformIntegrationAutoUpdate: (on: boolean) =>
    call('SetPlatformIntegrationAutoUpdate', readPlatformIntegrations, on),
  setPlatformIntegrationBeta: (on: boolean) => call('SetPlatformIntegrationBeta', readPlatformIntegrations, on),

  // Account
  getAccount: () => call('GetAccount', readAccount),
  saveAccount: (settings: { apiUrl: string; apiKey: string; clearKey: boolean }) =>
    call('SaveAccount', readAccount, settings),
  getSignInOptions: () => call('GetSignInOptions', readSignInOptions),
  signIn: (method: string) => call('SignIn', readAccount, method),
  signInWithPassword: (email: string, password: string) => call('SignInWithPassword', readAccount, email, password),
  cancelSignIn: () => call('CancelSignIn', nothing),
  signOut: () => call('SignOut', readAccount),
  testAccount: () => call('TestAccount', readAccountCheck),
  signUpWithEmail: (name: string, email: string, password: string) =>
    call('SignUpWithEmail', readPendingSignUp, name, email, password),
  finishSignUp: (code: string) => call('FinishSignUp', readSignUpResult, code),
  cancelSignUp: () => call('CancelSignUp', nothing),
  sendPasswordReset: (email: string) => call('SendPasswordReset', text, email),
  getAccountDetails: () => call('GetAccountDetails', readAccountDetails),
  setAccountName: (name: string) => call('SetAccountName', readAccountDetails, name),
  changeEmail: (email: string, password: string) => call('ChangeEmail', text, email, password),
  changePassword: (current: string, next: string) => call('ChangePassword', nothing, current, next),
  listAccountSessions: () => call('ListAccountSessions', (answer) => list(answer, readAccountSession)),
  revokeAccountSession: (id: string) => call('RevokeAccountSession', nothing, id),
  revokeOtherSessions: () => call('RevokeOtherSessions', num),
  deleteAccount: (password: string) => call('DeleteAccount', readAccount, password),

  // The profile in the account
  getSyncStatus: () => call('GetSyncStatus', readSyncStatus),
  /** Looks at the account's copy, whether or not anything changed here. */
  reconcileProfile: () => call('ReconcileProfile', readSyncResult),
  resolveProfileConflict: (keep: 'local' | 'server') => call('ResolveProfileConflict', readSyncResult, keep),
  resolveOtherProfile: (choice: 'use' | 'fresh') => call('ResolveOtherProfile', readSyncResult, choice),
  setProfileSync: (on: boolean) => call('SetProfileSync', readSyncStatus, on),
  deleteSyncedProfile: () => call('DeleteSyncedProfile', readSyncStatus),

  // Searching, jobs and documents
  getDashboard: () => call('GetDashboard', readDashboard),
  runPipeline: () => call('RunPipeline', readPipelineRun),
  cancelPipeline: () => call('CancelPipeline', nothing),
  listJobs: (filter: JobFilter) => call('ListJobs', readJobPage, filter),
  getJob: (id: string) => call('GetJob', readJobDetail, id),
  addManualJob: (job: ManualJobInput) => call('AddManualJob', readManualJobResult, job),
  scoreJobNow: (id: string) => call('ScoreJobNow', readJobView, id),
  tailorJob: (id: string) => call('TailorJob', readTailored, id),
  prepareResume: (id: string, choice: 'tailor' | 'default') => call('PrepareResume', readTailored, id, choice),
  queueJob: (id: string) => call('QueueJob', nothing, id),
  undoSkip: (id: string) => call('UndoSkip', nothing, id),
  forceRequeue: (id: string) => call('ForceRequeue', nothing, id),
  skipJob: (id: string, reason: string) => call('SkipJob', nothing, id, reason),
  openJobPosting: (id: string) => call('OpenJobPosting', nothing, id),
  getSettings: () => call('GetSettings', readSettings),
  saveSettings: (settings: Settings) => call('SaveSettings', nothing, settings),
  searchBoards: (search: string) => call('SearchBoards', readFoundBoards, search),

  // Review queue and applying
  listQueue: () => call('ListQueue', readJobViews),
  checkQueueExpiry: () => call('CheckQueueExpiry', readExpiryCheck),
  cancelExpiryCheck: () => call('CancelExpiryCheck', nothing),
  restoreExpired: (ids: string[]) => call('RestoreExpired', texts, ids),
  applyJobs: (ids: string[], mode: ApplyMode) => call('ApplyJobs', (answer) => list(answer, readApplyRun), ids, mode),
  cancelApply: () => call('CancelApply', nothing),
  signInGupy: () => call('SignInGupy', nothing),
  signInSolides: () => call('SignInSolides', nothing),
  getAutoStatus: () => call('GetAutoStatus', readAutoStatus),
  acceptAutoAuthorization: (version: string) => call('AcceptAutoAuthorization', readAutoStatus, version),
  pauseAuto: () => call('PauseAuto', readAutoStatus),
  resumeAuto: () => call('ResumeAuto', readAutoStatus),
  applyYourselfJobs: () => call('ApplyYourselfJobs', (answer) => list(answer, readApplyYourselfJob)),
  waitingJobs: () => call('WaitingJobs', (answer) => list(answer, readWaitingJob)),

  // Applying by hand, and what follows
  getAnswerSheet: (id: string) => call('GetAnswerSheet', (answer) => list(answer, readAnswerSheetRow), id),
  getManualAnswers: (id: string) => call('GetManualAnswers', readManualAnswers, id),
  addManualQuestions: (id: string, questions: string) => call('AddManualQuestions', readManualAnswers, id, questions),
  updateManualQuestion: (id: string, question: number, kind: 'short' | 'long', maxLength: number) =>
    call('UpdateManualQuestion', readManualAnswer, id, question, kind, maxLength),
  saveManualAnswer: (id: string, question: number, answer: string) =>
    call('SaveManualAnswer', readManualAnswer, id, question, answer),
  deleteManualQuestion: (id: string, question: number) => call('DeleteManualQuestion', nothing, id, question),
  /** With ids their answers are written anew; an empty list asks for those that have none. */
  writeManualAnswers: (id: string, questions: number[]) => call('WriteManualAnswers', readWriteResult, id, questions),
  draftCommonAnswers: (id: string) => call('DraftCommonAnswers', readWriteResult, id),
  /** `day` is YYYY-MM-DD, empty for today. */
  markApplied: (id: string, day: string) => call('MarkApplied', readApplication, id, day),
  listApplications: () => call('ListApplications', (answer) => list(answer, readApplication)),
  setApplicationStatus: (id: string, status: ApplicationStatus, notes: string) =>
    call('SetApplicationStatus', nothing, id, status, notes),
  listInterviews: () => call('ListInterviews', (answer) => list(answer, readInterview)),
  upcomingInterviews: () => call('UpcomingInterviews', (answer) => list(answer, readInterview)),
  saveInterview: (interview: Interview) =>
    call('SaveInterview', readInterview, withoutEmpty(interview, 'scheduledAt', 'createdAt', 'updatedAt')),
  deleteInterview: (id: number) => call('DeleteInterview', nothing, id),

  // LinkedIn: the user's own profile
  getLinkedInBackground: () => call('GetLinkedInBackground', readLinkedInBackground),
  setLinkedInShowWindow: (show: boolean) => call('SetLinkedInShowWindow', readLinkedInBackground, show),
  linkedInSignInAgain: () => call('LinkedInSignInAgain', readLinkedInBackground),
  /** Answers how many there were. */
  copyLinkedInDiagnostics: () => call('CopyLinkedInDiagnostics', num),
  getLinkedInBaseline: () => call('GetLinkedInBaseline', (answer) => maybe(answer, readLinkedInBaseline)),
  getLinkedInSuggestions: () => call('GetLinkedInSuggestions', (answer) => maybe(answer, readLinkedInSuggestions)),
  optimizeLinkedIn: () => call('OptimizeLinkedIn', readLinkedInSuggestions),
  setLinkedInSuggestionApplied: (key: string, applied: boolean) =>
    call('SetLinkedInSuggestionApplied', readAssistState, key, applied),
  profileItemsDone: () => call('ProfileItemsDone', texts),
  refreshLinkedInStats: () => call('RefreshLinkedInStats', readLinkedInStats),
  maybeRefreshLinkedInStats: () => call('MaybeRefreshLinkedInStats', readLinkedInStats),

  // LinkedIn: what the program fills in there, up to the user's click
  getLinkedInAssist: () => call('GetLinkedInAssist', readAssistState),
  stopLinkedInAssist: () => call('StopLinkedInAssist', nothing),
  clearLinkedInAssist: () => call('ClearLinkedInAssist', readAssistState),
  dismissLinkedInStep: () => call('DismissLinkedInStep', readAssistState),
  allowLinkedInSaving: (allowed: boolean) => call('AllowLinkedInSaving', readAssistState, allowed),
  setLinkedInNoteBudget: (notes: number) => call('SetLinkedInNoteBudget', readAssistState, notes),
  fillLinkedInSuggestion: (key: string) => call('FillLinkedInSuggestion', readAssistState, key),
  saveLinkedInSuggestion: (key: string) => call('SaveLinkedInSuggestion', readAssistState, key),
  fillLinkedInProfileItem: (item: string, input: { name: string; description: string }) =>
    call('FillLinkedInProfileItem', readAssistState, item, input),
  openOutreachAssist: (id: number) => call('OpenOutreachAssist', readAssistState, id),
  openOutreachInviteBare: (id: number) => call('OpenOutreachInviteBare', readAssistState, id),
  openOutreachMessage: (id: number) => call('OpenOutreachMessage', readAssistState, id),

  // LinkedIn: people and jobs
  linkedInOpenNetworkPage: (page: 'home') => call('LinkedInOpenNetworkPage', nothing, page),
  linkedInFindRecruiters: (search: RecruiterSearch) =>
    call('LinkedInFindRecruiters', readRecruiterSearchResult, search),
  linkedInReadRecruiters: (region: string) =>
    call('LinkedInReadRecruiters', (answer) => list(answer, readFoundRecruiter), region),
  listOutreachDrafts: () => call('ListOutreachDrafts', (answer) => list(answer, readOutreachDraft)),
  draftOutreach: (recruiter: Recruiter) => call('DraftOutreach', readOutreachDraft, recruiter),
  draftJobOutreach: (recruiter: Recruiter, jobId: string) =>
    call('DraftJobOutreach', readOutreachDraft, recruiter, jobId),
  updateOutreachNote: (id: number, note: string) => call('UpdateOutreachNote', nothing, id, note),
  updateOutreachMessage: (id: number, message: string) => call('UpdateOutreachMessage', nothing, id, message),
  setOutreachMessaged: (id: number, sent: boolean) => call('SetOutreachMessaged', nothing, id, sent),
  setOutreachStatus: (id: number, status: string) => call('SetOutreachStatus', nothing, id, status),
  deleteOutreachDraft: (id: number) => call('DeleteOutreachDraft', nothing, id),
  checkAcceptances: () => call('CheckAcceptances', readAcceptanceCheck),
  getJobFollowUp: (jobId: string) => call('GetJobFollowUp', readJobFollowUp, jobId),
  /** "search", "job", "other", or empty without a window. */
  linkedInWindowPage: () => call('LinkedInWindowPage', text),
  linkedInJobsWaiting: () => call('LinkedInJobsWaiting', num),
  importLinkedInJobs: () => call('ImportLinkedInJobs', readLinkedInJobsImport),
  linkedInOpenNextJob: () => call('LinkedInOpenNextJob', readLinkedInOpenNext),
  addLinkedInJob: () => call('AddLinkedInJob', readLinkedInJobResult),

  // Files and feedback
  openPath: (path: string) => call('OpenPath', nothing, path),
  sendFeedback: (feedback: {
    submissionId: string
    kind: 'feedback' | 'feature' | 'bug'
    title: string
    body: string
  }) => call('SendFeedback', (answer) => ({ identifier: text(fields(answer).identifier) }), feedback),
}

export type AppApi = typeof appApi
