// The words of a résumé in its own language, which needn't be the interface's.

interface Words {
  summary: string
  experience: string
  education: string
  skills: string
  languages: string
  certifications: string
  present: string
  months: string[]
}

const words = (sections: string, present: string, months: string): Words => {
  const [summary, experience, education, skills, languages, certifications] = sections.split(' ') as [
    string,
    string,
    string,
    string,
    string,
    string,
  ]
  return { summary, experience, education, skills, languages, certifications, present, months: months.split(' ') }
}

const byLanguage: Record<string, Words> = {
  en: words(
    'Summary Experience Education Skills Languages Certifications',
    'Present',
    'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec',
  ),
  pt: words(
    'Resumo Experiência Formação Competências Idiomas Certificações',
    'Atual',
    'Jan Fev Mar Abr Mai Jun Jul Ago Set Out Nov Dez',
  ),
  es: words(
    'Perfil Experiencia Formación Habilidades Idiomas Certificaciones',
    'Actualidad',
    'Ene Feb Mar Abr May Jun Jul Ago Sep Oct Nov Dic',
  ),
}

export function resumeWords(language: string) {
  const own = byLanguage[language.split('-')[0]!.toLowerCase()] ?? byLanguage.en!
  const month = (value: string) => {
    const [, year, number] = /^(\d{4})-(\d{2})$/.exec(value) ?? []
    const name = own.months[Number(number) - 1]
    return name ? `${name} ${year}` : value
  }
  const period = (start: string, end: string, current: boolean) =>
    [month(start), current ? own.present : month(end)].filter(Boolean).join(' – ')
  return { ...own, period }
}

/** "https://www.example.com/ana/" reads "example.com/ana". */
export const bareAddress = (url: string): string =>
  url
    .trim()
    .replace(/^[a-z][a-z\d+.-]*:\/\//i, '')
    .replace(/^www\./i, '')
    .replace(/\/$/, '')

/** Finds the keywords as whole words, longest first; null when there is nothing to find. */
export function keywordPattern(keywords: readonly string[]): RegExp | null {
  const wanted = keywords
    .map((word) => word.trim())
    .filter((word) => [...word].length > 1)
    .sort((a, b) => b.length - a.length)
    .map((word) => word.replace(/[\\^$.*+?()[\]{}|/-]/g, '\\$&'))
  // No \b: it never matches at the end of "C++".
  return wanted.length ? new RegExp(`(?<![A-Za-z0-9_])(${wanted.join('|')})(?![A-Za-z0-9_])`, 'gi') : null
}
