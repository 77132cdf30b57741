import { applicationCount, num, plural } from './counts'

export const apply = {
  resumeChoice: {
    title: 'Choose a resume',
    body: 'This job doesn’t have a resume ready. Tailor one for this position, or use the default resume built from your profile without AI changes.',
    waiting:
      'The resume is still being prepared. Wait for it to finish, then check again. Your application has not been sent.',
    safe: 'Next, we’ll run a dry run. Nothing is sent until you review the result and confirm sending separately.',
    default: 'Use default resume',
    tailor: 'Tailor for this job',
    check: 'Check again',
    open: 'Choose a resume and dry run',
  },
  run: {
    submit: 'Submit',
    dryRun: 'Dry run',
    took: (time: string) => `took ${time}`,
    outcome: {
      notStarted: 'Not started',
      stopped: 'Stopped',
      overCap: "Over today's cap",
      blocked: 'Blocked, not sent',
      maybeSent: 'May have been sent',
      failed: 'Failed',
      closed: 'Posting closed',
      sent: 'Sent',
      leftToFinish: 'Sent, one more step for you',
      notSent: 'Not sent',
      filledNotSent: 'Filled, not sent',
    },
    summary: {
      stoppedBefore: 'You stopped the batch before this one started. Nothing was filled in or sent.',
      stoppedSending: "You stopped the batch while this one was in progress. It wasn't confirmed as sent.",
      stoppedFilling: 'You stopped the batch while this form was being filled in.',
      filled: (n: number) => plural(n, { one: '{n} field filled', other: '{n} fields filled' }),
      toCheck: (n: number) => `${num(n)} to check`,
      requiredNotFilled: (n: number) =>
        plural(n, { one: '{n} required field not filled', other: '{n} required fields not filled' }),
    },
    siteSaid: (words: string) => `The site said: “${words}”`,
    stoppedAt: (words: string) => `It stopped here: ${words}.`,
    /** Why it ended so, and what the user can do. */
    why: {
      cancelled: 'You stopped this one.',
      stopped: 'This one was stopped before it was sent. The employer has received nothing.',
      outdated: 'Not sent: your profile changed since its documents and answers were written. The next dry run writes them anew; review the results, then send.',
      cap: "Not sent: today's limit is reached. It stays in the queue for tomorrow.",
      no_dry_run: 'Not sent: it needs a successful dry run of its current tailoring from the last 7 days. Dry run it and review the results first.',
      sent_before: "Not sent: it may have been sent already. Check your email or the employer's portal, then use “Requeue anyway” in its details.",
      tailor_missing: 'Not sent: the tailored resume is missing. Re-tailor it and dry run it first.',
      no_autofill: "Not filled: the app can't fill this site's form. Apply on the company site from the job's “Apply yourself” tab, then mark it applied.",
      gupy_signin: "Not filled: the app's browser isn't signed in to Gupy. Sign in once, then dry run it again.",
      solides_signin: "Not filled: the app's browser isn't signed in to Sólides. Sign in once, then dry run it again.",
      login_wall: 'Not sent: the site asks you to sign in before its form. Open the job, sign in or create the account, then run it again.',
      captcha: 'Not sent: the site keeps the app from its form, mostly by a captcha. Open the job and send it yourself.',
      closed: 'This posting is closed or was removed, so it was taken off your list.',
      no_page: "Not sent: the employer's page didn't open, or didn't finish loading. Its site may have a fault, or your connection. Run it again later.",
      no_form: 'Not sent: no application form was found on the page. Run it again, or open the job and apply yourself.',
      site_changed: 'Not sent: this site looks different today, and the app no longer finds its way there. Open the job and apply yourself; your documents and answers are there.',
      needs_account: 'Not filled yet: the site wants an account there first. Submit makes it and then fills in the form for you to check. Nothing is sent before that.',
      verify_email: "Not filled: the employer's site emailed you a link to confirm your account there. Open it, then run this again.",
      account_exists: "Not filled: you already have an account on this employer's site, with a password that the app doesn't have. Apply on the site yourself.",
      sign_in_failed: "Not filled: the saved password for this employer's site no longer works. Sign in there yourself in the app's browser, then run this again.",
      keyring: "Not filled: the app keeps your passwords for employers' sites in this computer's keyring, and it stayed closed. Run it again, and type the keyring's password when you are asked: mostly the one for this computer.",
      needs_you: 'Not sent: this application has a step that only you can do, like a test, a video or a confirmation. Finish it on the site yourself.',
      requirements: "Not sent: this vacancy is only for people who meet certain conditions, such as a disability or a driver's license. If you meet them, confirm it on the site and apply there yourself.",
      refused: 'The site refused it. Some keep an application all the same: check your email before you send it again.',
      session_over: 'Not sent: the site ended the session before the last step, and the employer has no application. Run it again.',
      code: 'Not sent: the site emails you a code first. Send it while you are here, then type the code.',
      captcha_in_form: 'Not sent: the form has a captcha that only you can solve. Open the job and send it yourself.',
      other_employer: "Not sent: this form may belong to another company than the posting. Dry run it again to see whose it is, or apply on the employer's site yourself.",
      busy: "The AI was too busy to answer the form's questions. Dry run it again in a few minutes.",
      unfilled: 'Not sent: a required question has no answer, or one by the AI that you have not saved. Save the answers, then continue.',
      needs_review: 'Not sent: some answers need your OK first. Check them, then continue.',
      not_sent: "Not sent: the site didn't accept the form, and the employer has received nothing. Check the marked answers and run it again, or finish it on the site yourself.",
      other_answer: 'Not sent: the page was about to send another answer than you reviewed, so the app held it back. Dry run it again, or apply on the site yourself.',
      left_to_finish: 'Sent, but it counts only once you have done what the site asks for. Do that, then mark the job as applied.',
      unconfirmed: 'Submit was clicked but no confirmation came back. Check your email/ATS before retrying.',
      browser_closed: "Not sent: the browser in which the app was filling in the form was closed. Run it again, and leave it open until it's done.",
      failed: "The app couldn't finish this form. Run it again; if that doesn't help, apply on the site yourself.",
    },
    unconfirmedTitle: 'May have been sent — check your email/ATS before retrying.',
    unconfirmedBody: "The submit button was clicked but no confirmation came back. It stays out of the queue until you've checked.",
    /** The app's own notes on it, for whoever wants to know more. */
    details: 'Technical details',
    dryRunAgain: 'Dry run again',
    goOn: 'Continue sending',
    /** The sites on which one account serves every employer; the user signs in to it in the app's browser. */
    signIn: {
      gupy: {
        hint: "Gupy opens in the app's browser. Sign in there yourself; one Gupy account works for every company on Gupy.",
        open: 'Sign in to Gupy',
        opened:
          "Gupy opened in the app's browser. Sign in there (you can leave that window open), then come back and click Dry run again.",
        again: "Open Gupy's sign-in again",
        failed: (error: string) => `Couldn't open Gupy's sign-in: ${error}`,
      },
      solides: {
        hint: "Sólides opens in the app's browser. Sign in there yourself; one Sólides account works for every company on Sólides.",
        open: 'Sign in to Sólides',
        opened:
          "Sólides opened in the app's browser. Sign in there (you can leave that window open), then come back and click Dry run again.",
        again: "Open Sólides' sign-in again",
        failed: (error: string) => `Couldn't open Sólides' sign-in: ${error}`,
      },
    },
    updatedFiller: (name: string, version: string) => `Filled with the updated ${name} filler (v${version})`,
    updateNeedsApproval: (name: string) =>
      `An update to the ${name} filler needs your approval: Settings → App → Platform integrations.`,
    confirmation: 'Confirmation:',
    requiredNotFilled: 'Required but not filled',
    checkThese: 'Check these',
    optionalAsk: 'Optional: answer it if you want it filled in',
    reviewSent: 'Highlighted rows were written by AI. Worth rereading in case the employer asks about them.',
    reviewUnsent: 'Highlighted rows were written by AI or need a second look before you send this.',
    fieldsCaption: 'Fields filled in on the form',
    colField: 'Field',
    colValue: 'Value',
    colSource: 'Source',
    required: '(required)',
    check: 'Check',
    leftBlank: 'Left blank',
    unknownSource: 'Unknown',
    openScreenshot: 'Open screenshot',
    theScreenshot: 'the screenshot',
    screenshotWhen: (sent: boolean) => `What the form looked like ${sent ? 'when it was sent' : 'before submit'}`,
  },
  submit: {
    title: (n: number) => `Send ${applicationCount(n)}?`,
    forReal: (n: number) =>
      plural(n, {
        one: "It goes to the employer and can't be taken back.",
        other: "These go to the employers and can't be taken back.",
      }),
    /** Where sites want an account first: nothing is sent before he has seen the form. */
    prepareTitle: (n: number) => `Prepare ${applicationCount(n)}?`,
    prepare: (n: number) => `Prepare ${applicationCount(n)}`,
    listLabel: 'Selected applications',
    dryRunOk: 'Dry run OK',
    warn: {
      requiredTag: 'Dry run required',
      requiredText: 'It will be refused: it needs a successful dry run of its current tailoring from the last 7 days.',
      accountTag: 'Needs an account',
      accountText:
        "Nothing is sent yet: the app makes the account that the site wants, and fills in the form for you to check.",
      issuesTag: 'Dry run had issues',
      issuesText: (when: string) =>
        `Its latest dry run had an error or an empty required field. Submit replays the earlier good dry run${
          when && ` (${when})`
        }; check the latest results first.`,
      sendFailedTag: 'Last send failed',
      sendFailedText: 'The last attempt to send it failed. Check its apply history before sending again.',
    },
    against: (notes: string) => `Not what you want now: ${notes}. Send it all the same?`,
    checkFirst: (flagged: number, all: number) =>
      flagged < all
        ? `Check ${num(flagged)} of these ${num(all)} first.`
        : all === 1
          ? 'Check this one first.'
          : `Check all ${num(all)} first.`,
    refused: (n: number) => `${num(n)} will be refused without a fresh dry run.`,
    hadProblems: 'Their latest dry runs had problems.',
    cancelAndRedo: (flagged: number) => `Cancel and dry run ${flagged === 1 ? 'it' : 'them'} again unless you're sure.`,
    after: (sent: number, cap: number) => `After this: ${num(sent)} of ${num(cap)} sent today.`,
    send: (n: number) => `Send ${applicationCount(n)}`,
  },
}
