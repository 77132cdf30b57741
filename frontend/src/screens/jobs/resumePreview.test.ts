import { expect, it } from 'vitest'
import { bareAddress, keywordPattern, resumeWords } from './resumePreview'

it.each([
  [['SQL', 'PostgreSQL'], 'PostgreSQL, NoSQL and sql', ['PostgreSQL', 'sql']],
  [['C++', '.NET', 'C'], 'C++, C and .NET/C++20', ['C++', '.NET']],
  [['data', 'data pipelines'], 'Data pipelines', ['Data pipelines']],
  [[' ', 'R'], 'R', []],
])('marks %j in "%s"', (keywords, text, marked) => {
  const pattern = keywordPattern(keywords)
  expect(pattern ? text.split(pattern).filter((_, i) => i % 2) : []).toEqual(marked)
})

it('writes periods and addresses like the file does', () => {
  expect(resumeWords('pt-BR').period('2021-10', '', true)).toBe('Out 2021 – Atual')
  expect(resumeWords('de').period('2019', '2021-01', false)).toBe('2019 – Jan 2021')
  expect(resumeWords('').period('', '', false)).toBe('')
  expect(bareAddress(' https://www.github.com/ana/ ')).toBe('github.com/ana')
})
