import type { JobView } from '../../records'
import { canFill } from '../jobs/canFill'

/** Whether this job can be tried and sent together with others. */
export const isEligible = (job: JobView): boolean => !job.mayHaveBeenSent && canFill(job) && !job.tailorActivity
