import { onAccountLeft } from './account'
import { forgetLinkedInAssist, loadItemsDone, watchLinkedInAssist } from './linkedInAssist'
import { linkedInBackgroundStore, loadLinkedInBackground } from './linkedInBackground'
import { linkedInJobsStore } from './linkedInJobs'
import { forgetLinkedInProfile, loadLinkedInProfile } from './linkedInProfile'
import { forgetOutreach, outreachList } from './outreach'
import { forgetRecruiterSearch } from './recruiterSearch'

/*
 * What the page shows of somebody's LinkedIn: his contacts, notes, suggestions and numbers.
 */

function forget(forGood: boolean): void {
  forgetOutreach(forGood)
  forgetRecruiterSearch()
  forgetLinkedInAssist()
  forgetLinkedInProfile()
  Object.assign(linkedInJobsStore, { waiting: 0, error: '', imported: null, opened: null })
  Object.assign(linkedInBackgroundStore, { state: null, error: '', copied: '' })
}

// A sign-out deletes nothing, and shows nothing more.
onAccountLeft(() => forget(false))

/** Another person's profile has taken the place of the one before, on whatever screen. */
export function showNextPerson(): void {
  forget(true)
  void outreachList.load()
  void loadLinkedInProfile()
  void watchLinkedInAssist()
  void loadItemsDone()
  void loadLinkedInBackground()
}
