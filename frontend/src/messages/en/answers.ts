import { answerCount, applicationCount, num, plural } from './counts'

const questionCount = (n: number) => plural(n, { one: '{n} question', other: '{n} questions' })
const editCount = (n: number) => plural(n, { one: '{n} edit', other: '{n} edits' })

/** "the United States", but "Brazil". */
const inCountry = (country: string) =>
  /^(United |Netherlands|Philippines|Bahamas|Maldives)|(Republic|Islands)$/.test(country) ? `the ${country}` : country

export const answers = {
  // The program words the usual questions and answers in English; other languages name them here, by that wording.
  // English says more only where the wording, which is stored, says too little.
  usual: {
    'What are your salary expectations?': 'What are your salary expectations for a year?',
  } as Record<string, string>,
  scoped: {
    authorized: (country: string) => `Authorized to work in ${inCountry(country)}?`,
    sponsorship: (country: string) => `Need visa sponsorship in ${inCountry(country)}?`,
    level: (language: string) => `${language} level`,
  },
  manual: {
    title: "Answer the form's questions",
    intro: "Paste the form's questions, one per line. Check answers marked",
    check: 'Check',
    checkTitle: "The app wasn't sure your profile supports this. Check it before you use it.",
    pasteLabel: 'Questions from the application form',
    pastePlaceholder:
      'Why do you want to work here? (max 500 characters)\nDescribe a project you led.\nHow did you hear about us?',
    addQuestions: 'Add questions',
    draftUsual: 'Draft the usual long answers',
    commonTitle: (company: string) =>
      `“Why do you want to work at ${company}?”, “Why are you a good fit for this role?”, “Is there anything else you would like us to know?”`,
    thisCompany: 'this company',
    loading: 'Loading the questions…',
    loadFailed: (error: string) => `Couldn't load the questions: ${error}`,
    write: 'Write',
    rewrite: 'Rewrite',
    writing: 'Writing…',
    writeN: (n: number) => `Write ${answerCount(n)}`,
    writingN: (n: number) => `Writing ${answerCount(n)}…`,
    allAnswered: 'All answered',
    count: (all: number, toCheck: number) => questionCount(all) + (toCheck ? ` · ${num(toCheck)} to check` : ''),
    remove: 'Remove',
    removeAria: (question: string) => `Remove “${question}”`,
    lengthFor: (question: string) => `Answer length for “${question}”`,
    short: 'Short answer',
    long: 'Long answer',
    limit: 'Limit',
    none: 'none',
    limitAria: (question: string) => `Character limit for “${question}”`,
    characters: 'characters',
    limitInvalid: 'The character limit is a whole number, or blank for none.',
    source: { llm: 'Written by the app', user: 'Your answer' },
    answerAria: (question: string) => `Answer to “${question}”`,
    placeholderType: 'Type your answer.',
    placeholderNotYet: 'Not written yet. Write it, or type your own answer.',
    charCount: (length: number, limit: number) =>
      limit ? `${num(length)} / ${num(limit)} characters` : `${num(length)} characters`,
    overLimit: (n: number) => ` · ${num(n)} over the limit`,
    unsaved: 'Unsaved',
    writeAria: (question: string) => ` the answer to “${question}”`,
    copyWhat: (question: string) => `the answer to “${question}”`,
    blankHint:
      "Your profile doesn't say, so the app left this blank. Type your own answer, or add it to your profile and rewrite it.",

    added: (n: number) =>
      `Added ${questionCount(n)}. Check each is short or long, add any character limit, then write the answers.`,
    alreadyListed: 'Those questions are already in the list.',
    addFailed: (error: string) => `Couldn't add the questions: ${error}`,
    saveEditFailed: (error: string) => `Couldn't save your edit: ${error}`,
    changeFailed: (error: string) => `Couldn't change it: ${error}`,
    removeFailed: (error: string) => `Couldn't remove it: ${error}`,
    writeFailed: (error: string) => `Couldn't write the answers: ${error}`,
    oneFailed: (error: string) => `Couldn't write this one: ${error}`,
    held: "Not written: your edit here isn't saved yet. Save it (or undo it), then write again.",
    oneNotWritten: "That answer wasn't written: save your edit to it first.",
    nothingWrittenSave: (n: number) =>
      `Nothing written: save your ${editCount(n)} first, so the app doesn't write over ${n === 1 ? 'it' : 'them'}.`,
    nothingWrittenEdits: 'Nothing written: save your edits first.',
    skipped: (n: number) => `Skipped ${questionCount(n)} whose edit isn't saved.`,
    rewritten: 'Rewritten.',
    wrote: (n: number) => `Wrote ${answerCount(n)}.`,
    blank: (n: number) =>
      n === 1
        ? "One question couldn't be answered from your profile: type that answer yourself."
        : `${num(n)} questions couldn't be answered from your profile: type those yourself.`,
    alreadyWritten: 'Those answers are already written.',
    nothingToWrite: 'Nothing to write.',
    failed: (n: number) => `${questionCount(n)} failed: try those again.`,
    stoppedEarly: (why: string, left: number) =>
      `Stopped early: ${why}${left ? ` ${questionCount(left)} still without an answer.` : ''}`,
    checkMarked: (n: number) => `Check the ${answerCount(n)} marked “Check”.`,
  },
  unanswered: (n: number) =>
    plural(n, { one: '{n} common question unanswered', other: '{n} common questions unanswered' }),
  answer: 'Answer',
  /** Answers to correct under an attempt to apply. */
  fields: {
    saveFailed: (error: string) => `Couldn't save: ${error}`,
    saveAnswers: 'Save answers',
    noFile: "The form wants a file that the app doesn't have.",
    isRight: 'Use this answer',
    isRightAria: (question: string) => ` to “${question}”`,
    skip: 'Skip',
    skipTitle: 'Optional: never ask this again',
    skipAria: (question: string) => `Skip “${question}” for good`,
    savedCount: (n: number) => plural(n, { one: '{n} answer saved', other: '{n} answers saved' }),
    usedNextTime: (_: number) => 'Used when this form is filled in again.',
    edit: 'Edit',
    editTitle: (question: string) => `Change the answer to “${question}”`,
    yourAnswer: 'Your answer',
    inThisRun: (value: string) => `In this dry run: ${value}`,
    /** What went wrong with a field or still happens with it, and what the user can do. */
    problem: {
      typed_when_sent: () => 'Only typed when you send.',
      no_option: (answer: string) => `“${answer}” is none of the choices. Pick one of them.`,
      no_date: (answer: string) =>
        /^\d{4}$/.test(answer)
          ? `Only the year ${answer} is known, and the form wants the month as well. Name both, such as “March ${answer}”.`
          : `“${answer}” isn't a date. Name a day.`,
      no_time: (answer: string) => `The form wants a time as well. Name both, such as “${answer}, 10:00”.`,
      no_number: (answer: string) => `“${answer}” isn't a number. Write one.`,
      left_out: (answer: string) => `The form stayed blank here, though the app knew “${answer}”. Choose or write what fits.`,
      no_answer: () => 'The AI had no answer. Give yours.',
      busy: () => 'The AI had no time. Answer it yourself, or dry run it again in a few minutes.',
      no_place: (what: string) => `This form has no place for “${what}”.`,
      mistyped: () => 'This number has a typing error. Correct it here.',
      too_long: (answer: string) => `“${answer}” is too long for this field. Write less.`,
      not_kept: (shown: string) =>
        `${shown ? `The site shows “${shown}” instead.` : 'The site emptied this field again.'} Change your answer, or fill it in on the site.`,
      not_chosen: (choice: string) =>
        `The site didn't take ${choice ? `“${choice}”` : 'the choice'}. Choose something else, or do it on the site.`,
      refused: (words: string) => `The site says: “${words}”. Change your answer.`,
      gone: () => 'The site took this question away. Dry run it again.',
      no_upload: (words: string) =>
        `The site didn't take the file${words ? `: “${words}”` : '.'} Dry run it again, or attach another one on the site.`,
      upload_held_back: () => 'The site gets this file when you send.',
      yours: () => 'Only you can answer this, on the site.',
      needed: () => "The form can't be sent without this.",
      told_ahead: () => 'This step only showed on the way. See whether the answer is right, then send it.',
      asked_late: () => 'The site asked this only after your review. See whether the answer is right, then send it again.',
      unseen_steps: () =>
        'They only show once you send. They get your name, contact data and resume then; anything else is shown to you first.',
      no_resume: () => 'No place for your resume was found in this form: it would go without it. Attach it on the site, or send it all the same.',
      earlier_steps: () => 'The site has them from an earlier visit and hides them. Look there whether they are still right.',
      failed: () => "This field couldn't be filled in. Dry run it again, or fill it in on the site.",
    },
  },
  /** What forms of all queued jobs left open. */
  inbox: {
    newQuestions: (n: number) => plural(n, { one: '{n} new question', other: '{n} new questions' }),
    fromApps: (n: number) => `from ${applicationCount(n)}`,
    why: 'Each answer fills in the forms named beside it, and later ones that ask the same. A tag says when it is only for one country, currency or company.',
    oneForm: '1 form',
    forms: (n: number) => `${num(n)} forms`,
    draftFromProfile: 'Draft from my profile',
    draftAria: (question: string) => `: ${question}`,
    drafting: 'Drafting…',
    draftNothing: 'Nothing in the profile to draft from.',
    draftFailed: (error: string) => `Couldn't draft: ${error}`,
    skipFailed: (error: string) => `Couldn't skip it: ${error}`,
    saved: 'Saved.',
    dryRunAgain: (n: number) => `Dry run ${n === 1 ? 'it' : `these ${num(n)}`} again`,
  },
}
