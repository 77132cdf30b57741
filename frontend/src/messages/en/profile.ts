import { plural, roleCount } from './counts'

export const profile = {
  added: {
    roles: roleCount,
    highlights: (n: number) => plural(n, { one: '{n} bullet', other: '{n} bullets' }),
    skills: (n: number) => plural(n, { one: '{n} skill', other: '{n} skills' }),
    education: (n: number) => plural(n, { one: '{n} education entry', other: '{n} education entries' }),
    links: (n: number) => plural(n, { one: '{n} link', other: '{n} links' }),
    languages: (n: number) => plural(n, { one: '{n} language', other: '{n} languages' }),
    certifications: (n: number) => plural(n, { one: '{n} certification', other: '{n} certifications' }),
    details: (n: number) => plural(n, { one: '{n} more detail', other: '{n} more details' }),
    basics: {
      name: 'your name',
      email: 'your email',
      phone: 'your phone number',
      location: 'where you live',
      headline: 'a headline',
      summary: 'a summary',
    },
    list: (list: string) => `Added ${list}.`,
    nothing: 'Nothing new: everything in it was already in your profile.',
  },
  gap: {
    // English names a field after its key ("targetRoles" is "Target roles").
    fields: {} as Record<string, string>,
    roleAt: (title: string, company: string) => `${title} at ${company}`,
    role: (n: number) => `Role ${n}`,
    education: (n: number) => `Education ${n}`,
    in: (field: string, where: string) => `${field} in ${where}`,
    basics: 'Basics',
  },
  months: ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'],
  typedMonth: (year: string, month: string) => `${year}-${month}`,
  present: 'Present',
  errors: {
    saveChanges: (error: string) => `Couldn't save your changes: ${error}`,
  },
}
