export const language = {
  title: 'Language',
  saveFailed: (error: string) => `Couldn't save the language: ${error}`,
  theme: {
    title: 'Theme',
    system: 'System',
    light: 'Light',
    dark: 'Dark',
    systemHint: "Follows your computer's setting.",
    toDark: 'Switch to the dark theme',
    toLight: 'Switch to the light theme',
  },
}
