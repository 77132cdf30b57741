import { account } from './en/account'
import { answers } from './en/answers'
import { app } from './en/app'
import { applications } from './en/applications'
import { apply } from './en/apply'
import { auto } from './en/auto'
import { boards } from './en/boards'
import { catchUp } from './en/catchUp'
import { common } from './en/common'
import { dashboard } from './en/dashboard'
import { fields } from './en/fields'
import { guide } from './en/guide'
import { jobDetail } from './en/jobDetail'
import { jobs } from './en/jobs'
import { language } from './en/language'
import { nav } from './en/nav'
import { outreach } from './en/outreach'
import { platform } from './en/platform'
import { profile } from './en/profile'
import { profileForms } from './en/profileForms'
import { queue } from './en/queue'
import { recruiters } from './en/recruiters'
import { recruiting } from './en/recruiting'
import { settings } from './en/settings'
import { updates } from './en/updates'
import { wizard } from './en/wizard'
import { bank } from './en/bank'
import { linkedin } from './en/linkedin'
import { linkedInProfile } from './en/linkedInProfile'
import { resumeReview } from './en/resumeReview'
import { sync } from './en/sync'

// One module for each area. An area's texts are written together with its screens.
export const en = {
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
