import { num } from './counts'

/** A step of the guided tour: its title and its text. */
type Step = readonly [title: string, text: string]
const steps = (...all: Step[]) => all

export const guide = {
  title: 'Your first job search',
  subtitle: 'Nine short chapters. Leave and continue whenever you like.',
  cvHelp: 'How to tailor this resume',

  welcome: 'Your profile is ready. Let’s put it to work.',
  welcomeBody:
    'Find relevant jobs, create a resume for each opportunity, and keep your applications organized. Start with a quick orientation, then explore the chapters you need.',
  start: 'Show me around',
  searchNow: 'Start finding jobs',
  later: 'Maybe later',

  progress: (explored: number, total: number) => `${num(explored)} of ${num(total)} chapters explored`,
  complete: 'You know your way around! Replay any chapter whenever you need it.',
  continue: 'Continue guide',
  explore: 'Explore chapters',
  replay: 'Replay',
  learn: 'Show me how',
  learned: 'Learned',
  hide: 'Hide checklist',
  restore: 'Open getting started guide',

  step: (current: number, total: number) => `Step ${num(current)} of ${num(total)}`,
  chapterProgress: (number: number, count: number, title: string) =>
    `Chapter ${num(number)} of ${num(count)} · ${title}`,
  next: 'Next',
  back: 'Back',
  nextChapter: 'Next chapter',
  finish: 'Finish guide',
  pause: 'Continue later',
  skip: 'Skip chapter',

  startSearch: 'Click “Find jobs now” to start your first search.',
  searching:
    'Finding jobs… Processing continues in the background, so you can go on to the next chapter. The search won’t stop and Next won’t start anything new.',
  jobsReady: 'Jobs are available. Continue to explore your opportunities; no new search is needed.',
  searchEmpty:
    'The search finished but no jobs are available yet. Review your sources and preferences, retry the highlighted search button, or skip to adding a job manually.',
  searchStopped: 'The search stopped before it finished. Start it again, or skip this chapter.',
  startTailor: 'Click “Tailor resume” to make a resume for this job.',
  tailoring: 'Generating your tailored resume… This can take a minute or more. Next unlocks when your document is ready.',
  cvReady: 'Your tailored resume is ready. Continue to review it—there’s no need to generate it again.',
  tailorStopped: "The resume wasn't finished. Try again, or skip this chapter.",

  noJob: 'Find or add a job first, then return to this chapter. No example jobs are added to your workspace.',
  jobsPending:
    'Jobs are still being found in the background. Open the guide again when the notice says they’re ready, or skip ahead; your place is saved.',
  unavailable: 'This screen couldn’t be opened yet. Your place is saved; try again when it has finished loading.',
  blocked: 'Finish your current action and save any edits before starting the guide.',
  paused: 'Guide paused. Continue from the dashboard whenever you’re ready.',
  end: 'You’ve reached the end of the guide. Choose your next action from the dashboard, or replay any chapter when you need it.',
  storage: 'Progress can’t be saved on this computer. You can still explore the guide in this session.',

  /** The search that goes on while the tour does. */
  discovery: {
    label: 'Job search status',
    running: 'Finding jobs in the background. You can keep using the guide.',
    runningCount: (listed: number) => `Finding jobs in the background · ${num(listed)} listed`,
    ready: 'Your jobs are ready. Continue the guide whenever you like.',
    empty: 'The search finished with no jobs. Review your sources and preferences, or add a job manually.',
    failed: 'The background search stopped or failed. Check the dashboard error, then retry the search.',
    resume: 'Continue guide',
  },

  chapters: {
    basics: {
      title: 'Your command center',
      description: 'Know where to start and what happens next.',
      steps: steps(
        ['Your dashboard', 'It tells you what happened and what comes next. You can always start from here.'],
        [
          'Find jobs now',
          'One click searches all your job boards. New jobs get a match score, and the best ones a tailored resume.',
        ],
        [
          'Your day at a glance',
          'How many jobs wait for your review, how many applications went out today, and what came of the earlier ones.',
        ],
        ['Find your way around', 'Every part has its place here. A number means that something waits for you.'],
      ),
    },
    search: {
      title: 'Find relevant jobs',
      description: 'Choose sources and understand your search settings.',
      steps: steps(
        [
          'Where Quillon looks',
          'Your job boards and searches. They were picked to suit your profile: switch off what you don’t want, or add companies that you like.',
        ],
        [
          'What you’re looking for',
          'Seniority and locations decide which jobs are kept. They belong to your profile and count everywhere.',
        ],
        ['How much each search does', 'These limits keep a search quick. You can leave them as they are for now.'],
        ['Your first search', 'It reads all your boards, which takes a minute or two.'],
      ),
    },
    manual: {
      title: 'Bring your own opportunity',
      description: 'Use a posting you found anywhere.',
      steps: steps(
        ['All your jobs', 'Whatever your searches find is listed here, the best matches first.'],
        [
          'Add a job',
          'You found a posting elsewhere? Paste it here. It’s scored and gets a tailored resume like any other.',
        ],
        [
          'One list for all of them',
          'A job that you added is marked “Added by you”. Open it to see its score, its resume and your answers for the form.',
        ],
      ),
    },
    matches: {
      title: 'Understand your matches',
      description: 'Read scores, concerns, and reasons—not just a number.',
      steps: steps(
        ['Narrow the list', 'Search it, ask for a higher score, or see what was set aside and why.'],
        [
          'One job in full',
          'The score says how well the job fits your profile, from 0 to 100. It isn’t a chance of being hired.',
        ],
        [
          'The reasons behind the score',
          'What speaks for the job and what against it, then the posting itself. “Skip…” puts it aside when it isn’t for you.',
        ],
      ),
    },
    cv: {
      title: 'Create your tailored resume',
      description: 'From a specific opportunity to reviewed, usable documents.',
      steps: steps(
        [
          'A resume for this job',
          'Each job gets a resume of its own. It picks and orders what is in your profile, and never invents anything.',
        ],
        ['Make it', 'One click writes the resume and a cover letter for this job.'],
        [
          'Read it before you use it',
          'The resume as the employer will see it, with the job’s keywords marked. Open the PDF or the Word file for a closer look.',
        ],
        ['The cover letter is here too', 'Something isn’t right? Correct your profile, then choose “Re-tailor”.'],
      ),
    },
    apply: {
      title: 'Review and apply safely',
      description: 'Understand the queue, dry runs, and manual applications.',
      steps: steps(
        ['The last stop before sending', 'The best matches wait here with their resumes until you have checked them.'],
        [
          'Try it first',
          'A dry run fills in the employer’s form and stops before the end, so that you can check every answer. Nothing is sent until you choose “Submit selected…” and confirm.',
        ],
        [
          'Who sends applications',
          'You do, or auto mode sends strong matches within your limits. It asks for your consent first, and one click pauses it.',
        ],
        [
          'Some forms need you',
          'Where the app can’t fill in the form, the job’s “Apply yourself” tab has your files and answers ready to copy.',
        ],
      ),
    },
    track: {
      title: 'Track what happens next',
      description: 'Keep applications, interviews, and outcomes in one place.',
      steps: steps(
        ['All your applications', 'Every application is listed here, whoever sent it.'],
        ['Keep it current', 'A reply, an interview, an offer? “Update” keeps the status, your notes and the rounds.'],
        ['Nothing slips by', 'Your next interviews also show on the dashboard.'],
      ),
    },
    improve: {
      title: 'Make future results better',
      description: 'Improve your profile, saved answers, and achievement evidence.',
      steps: steps(
        ['It all starts here', 'Searches, scores and resumes come from your profile. It saves while you type.'],
        ['What forms ask', 'Forms ask the same things again and again. What you answer here is filled in for you.'],
        [
          'Achievements with numbers',
          'A short interview turns your work into achievements with real numbers. Tailoring picks those that suit a job.',
        ],
      ),
    },
    linkedin: {
      title: 'Explore your LinkedIn assistant',
      description: 'Discover suggestions, recruiters, and outreach workflows.',
      steps: steps(
        ['A stronger LinkedIn profile', 'Suggestions from the same facts as your resume. You pick which to make.'],
        ['Write to recruiters', 'Quillon drafts a short note for each recruiter. You read it and click Send yourself.'],
        ['Your LinkedIn window', 'You sign in there yourself. Quillon never sees or stores your password.'],
      ),
    },
  },
}
