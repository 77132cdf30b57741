import { has } from '../../api/bridge'
import type { JobView } from '../../records'

/** Whether this program can fill in forms at all. */
export const fillsForms = (): boolean => has('ApplyJobs')

/** Whether the program can apply to this job. Otherwise the user does, with his files and answers at hand. */
export const canFill = (job: JobView): boolean => job.autoApply && fillsForms()

/** The statuses in which nothing more is done to a job. */
export const isClosed = (job: JobView): boolean => job.status === 'applied' || job.status === 'applying'
