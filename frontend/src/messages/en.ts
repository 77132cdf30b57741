import { account } from './en/account'
import { answers } from './en/answers'
import { app } from './en/app'
import { applications } from './en/applications'
import { apply } from './en/apply'
import { auto } from './en/auto'
import { boards } from './en/boards'
import { common } from './en/common'
import { dashboard } from './en/dashboard'
import { fields } from './en/fields'
import { jobDetail } from './en/jobDetail'
import { jobs } from './en/jobs'
import { language } from './en/language'
import { nav } from './en/nav'
import { platform } from './en/platform'
import { profile } from './en/profile'
import { queue } from './en/queue'
import { recruiting } from './en/recruiting'
import { settings } from './en/settings'
import { updates } from './en/updates'
import { wizard } from './en/wizard'
import { bank } from './en/bank'
import { linkedin } from './en/linkedin'
import { resumeReview } from './en/resumeReview'

// One module for each area. An area's texts are written together with its screens.
export const en = {
  common,
  language,
  app,
  wizard,
  profile,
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
  recruiting,
  settings,
  updates,
  platform,
  boards,
  bank,
  linkedin,
  resumeReview,
}
