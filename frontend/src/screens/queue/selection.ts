import type { JobView } from '../../records'

/** Whether this job can be tried and sent together with others. */
export const isEligible = (job: JobView): boolean => !job.mayHaveBeenSent && job.autoApply && !job.tailorActivity
