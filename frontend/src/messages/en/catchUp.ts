/** The screen for somebody whose profile is here already, but not what only this computer can have. */
export const catchUp = {
  title: (name: string) => (name ? `Welcome back, ${name}` : 'Welcome back'),
  liItem: 'LinkedIn on this computer',
  liSignIn: 'Sign in to LinkedIn',
  liOpening: 'Opening LinkedIn…',
  liWaiting: 'Sign in in the LinkedIn window…',
  liReading: 'Reading your profile…',
  liDone: (summary: string) => `Signed in to LinkedIn.${summary && ` ${summary}`}`,
  liFailed: (error: string) => `Couldn't sign in to LinkedIn: ${error}`,
  cvItem: 'Resume',
  cvUpload: 'Upload resume',
  cvChoose: 'Choose your resume in the file window.',
  cvReading: 'Reading your resume…',
  cvDone: (summary: string) => `Resume imported.${summary && ` ${summary}`}`,
  cvFailed: (error: string) => `Couldn't import that file: ${error}`,
  skip: 'Skip for now',
}
