export const queue = {
  runAgain: 'Another batch is running. Run this one again when it finishes.',
}
