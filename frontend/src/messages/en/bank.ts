export const bank = {
  project: (project: string) => `Project: ${project}`,
}
