export const dashboard = {
  errors: {
    cancelRun: (error: string) => `Couldn't cancel the run: ${error}`,
    stopBatch: (error: string) => `Couldn't stop the batch: ${error}`,
    backgroundFailed: 'The background run failed.',
  },
}
