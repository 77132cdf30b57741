import type { en } from './en'
import { account } from './pt-BR/account'
import { answers } from './pt-BR/answers'
import { app } from './pt-BR/app'
import { applications } from './pt-BR/applications'
import { apply } from './pt-BR/apply'
import { auto } from './pt-BR/auto'
import { boards } from './pt-BR/boards'
import { catchUp } from './pt-BR/catchUp'
import { common } from './pt-BR/common'
import { dashboard } from './pt-BR/dashboard'
import { fields } from './pt-BR/fields'
import { guide } from './pt-BR/guide'
import { jobDetail } from './pt-BR/jobDetail'
import { jobs } from './pt-BR/jobs'
import { language } from './pt-BR/language'
import { nav } from './pt-BR/nav'
import { outreach } from './pt-BR/outreach'
import { platform } from './pt-BR/platform'
import { profile } from './pt-BR/profile'
import { profileForms } from './pt-BR/profileForms'
import { queue } from './pt-BR/queue'
import { recruiters } from './pt-BR/recruiters'
import { recruiting } from './pt-BR/recruiting'
import { settings } from './pt-BR/settings'
import { updates } from './pt-BR/updates'
import { wizard } from './pt-BR/wizard'
import { bank } from './pt-BR/bank'
import { linkedin } from './pt-BR/linkedin'
import { linkedInProfile } from './pt-BR/linkedInProfile'
import { resumeReview } from './pt-BR/resumeReview'
import { sync } from './pt-BR/sync'

// One module for each area. An area's texts are written together with its screens.
export const ptBR: typeof en = {
  common,
  language,
  app,
  wizard,
  profile,
  profileForms,
  fields,
  account,
  nav,
  dashboard,
  jobs,
  jobDetail,
  queue,
  applications,
  apply,
  auto,
  answers,
  recruiters,
  recruiting,
  settings,
  updates,
  outreach,
  platform,
  boards,
  bank,
  linkedin,
  linkedInProfile,
  guide,
  catchUp,
  resumeReview,
  sync,
}
