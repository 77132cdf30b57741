import { num, plural } from './counts'

export const resumeReview = {
  title: 'Review the changes from your resume',
  compared: (file: string) => `${file} compared with your profile. Nothing changes until you apply.`,
  hidden: (n: number) =>
    plural(n, {
      one: "{n} difference you turned down before isn't shown.",
      other: "{n} differences you turned down before aren't shown.",
    }),
  changedMeanwhile: 'Your profile changed while you were reviewing. The list is up to date: check it and apply again.',
  differences: (n: number) => plural(n, { one: '{n} difference', other: '{n} differences' }),
  acceptAll: 'Accept all',
  rejectAll: 'Reject all',
  sections: { basics: 'Basics', experience: 'Experience', education: 'Education', skills: 'Skills' },
  none: 'No differences: your profile already says everything this resume does.',
  couldntApply: (error: string) => `Couldn't apply the changes: ${error}`,
  accepted: (accepted: number, total: number) =>
    `${num(accepted)} of ${num(total)} accepted. The rest stay as they are.`,
  noneAccepted: 'Nothing accepted yet: applying keeps your profile as it is.',
  apply: 'Apply',
  accept: 'Accept',
  reject: 'Reject',
  yourVersion: 'Your version',
  yourVersionIs: 'Your version:',
  useThis: 'Use this',
  stillThere: 'Still there',
  dateHint: 'YYYY-MM, or YYYY.',
  beforeAndAfter: 'Before and after',
  before: 'Before',
  after: 'After',
  skillsInRole: 'Skills:',
  // Outcomes, shown beside the upload.
  applied: (n: number) =>
    plural(n, {
      one: 'Applied {n} change from your new resume.',
      other: 'Applied {n} changes from your new resume.',
    }),
  appliedNone: 'Saved your new resume. Your profile stayed as it was.',
  discarded: "Nothing changed: the new resume wasn't saved.",
  undone: 'Undone: your profile is back to how it was.',
  couldntUndo: (error: string) => `Couldn't undo: ${error}`,
  undoLabel: 'Undo the resume import',
  leftOut: 'Your resume also says this, which has no place in a profile:',
  tellInBank: 'Projects and whatever else you did belong in your experience bank. Resumes are tailored from it, too.',
  everyChange: "You review every change before it's saved.",
  explain: {
    name: {
      added: (name: string) => `Adds your name: ${name}.`,
      changed: (old: string, now: string) => `Your name changes from ${old} to ${now}.`,
    },
    email: {
      added: (email: string) => `Adds your email: ${email}.`,
      changed: (old: string, now: string) => `Your email changes from ${old} to ${now}.`,
      removed: (email: string) => `The email ${email} isn't in the new resume. Accepting removes it.`,
    },
    phone: {
      added: (phone: string) => `Adds your phone number: ${phone}.`,
      changed: (old: string, now: string) => `Your phone number changes from ${old} to ${now}.`,
      removed: (phone: string) => `The phone number ${phone} isn't in the new resume. Accepting removes it.`,
    },
    location: {
      added: (place: string) => `Adds where you live: ${place}.`,
      changed: (old: string, now: string) => `Where you live changes from ${old} to ${now}.`,
      removed: (place: string) => `Your location ${place} isn't in the new resume. Accepting removes it.`,
    },
    headline: { added: 'Adds a headline.', changed: 'The headline is worded differently.' },
    summary: { added: 'Adds a summary.', changed: 'The summary is worded differently.' },
    link: {
      added: (link: string) => `Adds the link ${link}.`,
      removed: (link: string) => `The link ${link} isn't in the new resume. Accepting removes it.`,
    },
    education: {
      added: (entry: string) => `Adds ${entry} to your education.`,
      removed: (entry: string) => `${entry} isn't in the new resume. Accepting removes it.`,
    },
    skill: {
      added: (skill: string) => `Adds the skill ${skill}.`,
      removed: (skill: string) => `The skill ${skill} isn't in the new resume. Accepting removes it.`,
    },
    certification: {
      added: (name: string) => `Adds the certification ${name}.`,
      removed: (name: string) => `The certification ${name} isn't in the new resume. Accepting removes it.`,
    },
    role: {
      added: (role: string, dates: string) => `Adds the role ${role}${dates ? ` (${dates})` : ''}.`,
      removed: (role: string) => `${role} isn't in the new resume. Accepting removes it from your profile.`,
    },
    language: {
      added: (language: string, level: string) => `Adds the language ${language}${level ? ` (${level})` : ''}.`,
      removed: (language: string) => `The language ${language} isn't in the new resume. Accepting removes it.`,
    },
    company: {
      changed: (role: string, old: string, now: string) => `${role}: the company changes from ${old} to ${now}.`,
      added: (role: string, company: string) => `${role}: adds the company ${company}.`,
    },
    title: {
      changed: (role: string, old: string, now: string) => `${role}: the job title changes from ${old} to ${now}.`,
      added: (role: string, title: string) => `${role}: adds the job title ${title}.`,
    },
    roleLocation: {
      added: (role: string, place: string) => `${role}: adds the location ${place}.`,
      changed: (role: string, old: string, now: string) => `${role}: the location changes from ${old} to ${now}.`,
      removed: (role: string, place: string) =>
        `${role}: the location ${place} isn't in the new resume. Accepting removes it.`,
    },
    degree: {
      added: (school: string, degree: string) => `${school}: adds the degree ${degree}.`,
      changed: (school: string, old: string, now: string) => `${school}: the degree changes from ${old} to ${now}.`,
      removed: (school: string, degree: string) =>
        `${school}: the degree ${degree} isn't in the new resume. Accepting removes it.`,
    },
    field: {
      added: (school: string, field: string) => `${school}: adds the field of study ${field}.`,
      changed: (school: string, old: string, now: string) =>
        `${school}: the field of study changes from ${old} to ${now}.`,
      removed: (school: string, field: string) =>
        `${school}: the field of study ${field} isn't in the new resume. Accepting removes it.`,
    },
    dates: {
      added: (role: string, dates: string) => `${role}: adds the dates ${dates}.`,
      changed: (role: string, old: string, now: string) => `${role}: the dates change from ${old} to ${now}.`,
    },
    eduDates: {
      added: (school: string, dates: string) => `${school}: adds the dates ${dates}.`,
      changed: (school: string, old: string, now: string) => `${school}: the dates change from ${old} to ${now}.`,
    },
    languageLevel: {
      added: (language: string, level: string) => `${language}: adds the level ${level}.`,
      changed: (language: string, old: string, now: string) => `${language}: the level changes from ${old} to ${now}.`,
    },
    highlight: {
      added: (role: string) => `${role}: adds an achievement.`,
      changed: (role: string) => `${role}: an achievement is worded differently.`,
      removed: (role: string) => `${role}: an achievement isn't in the new resume. Accepting removes it.`,
    },
    roleSkill: {
      added: (role: string, skill: string) => `${role}: adds the skill ${skill}.`,
      removed: (role: string, skill: string) =>
        `${role}: the skill ${skill} isn't in the new resume. Accepting removes it.`,
    },
    school: {
      changed: (old: string, now: string) => `The school changes from ${old} to ${now}.`,
    },
    other: 'A difference in your profile.',
  },
}
