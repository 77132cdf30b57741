import type { language as en } from '../en/language'

export const language: typeof en = {
  title: 'Idioma',
  saveFailed: (error) => `Não foi possível salvar o idioma: ${error}`,
  theme: {
    title: 'Tema',
    system: 'Sistema',
    light: 'Claro',
    dark: 'Escuro',
    systemHint: 'Segue a configuração do seu computador.',
    toDark: 'Mudar para o tema escuro',
    toLight: 'Mudar para o tema claro',
  },
}
