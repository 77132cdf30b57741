import type { dashboard as en } from '../en/dashboard'

export const dashboard: typeof en = {
  errors: {
    cancelRun: (error) => `Não foi possível cancelar a busca: ${error}`,
    stopBatch: (error) => `Não foi possível parar o lote: ${error}`,
    backgroundFailed: 'A busca em segundo plano falhou.',
  },
}
