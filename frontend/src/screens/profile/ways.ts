import { messages } from '../../messages'
import { openProfile, type ProfileTab } from '../../stores/router'

/** The parts of the profile that the user fills in. */
export type ProfilePart = Exclude<ProfileTab, 'sources'>

/** How a part of the profile leads to another one. */
export interface Ways {
  /** Where something is, in brackets behind it. */
  whereIs(part: ProfilePart): string
  /** What the button that leads there says. */
  editIn(part: ProfilePart): string
  /** Answers whether it shows now. */
  open(part: ProfilePart): Promise<boolean>
}

/** On the profile's own screen the parts are tabs. */
export const tabWays: Ways = {
  whereIs: (part) => messages.profileForms.experience.inTab(messages.nav.profileTabs[part]),
  editIn: (part) => messages.profileForms.answers.editIn(messages.nav.profileTabs[part]),
  open: async (part) => {
    openProfile(part)
    return true
  },
}
