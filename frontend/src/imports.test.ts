import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { expect, it } from 'vitest'

const root = import.meta.dirname

const modules = readdirSync(root, { recursive: true, encoding: 'utf8' }).filter(
  (path) => /\.(ts|vue)$/.test(path) && !path.endsWith('.test.ts'),
)

/** What a module imports of the interface, types and modules that are loaded later included. */
function importsOf(module: string): string[] {
  const code = readFileSync(join(root, module), 'utf8')
  const named = [...code.matchAll(/\b(?:from|import)\s*\(?\s*['"](\.[^'"]*)['"]/g)].map((match) => match[1]!)
  return named.flatMap((name) => {
    const path = relative(root, join(root, dirname(module), name))
    const found = [path, `${path}.ts`, join(path, 'index.ts')].find((file) => modules.includes(file))
    if (!found && !existsSync(join(root, path))) throw new Error(`${module} imports ${name}, which isn't there`)
    return found ?? []
  })
}

const imports = new Map(modules.map((module) => [module, importsOf(module)]))

it('no modules import each other in a circle', () => {
  const circles: string[] = []
  const done = new Set<string>()
  const follow = (module: string, way: string[]) => {
    if (way.includes(module)) circles.push([...way.slice(way.indexOf(module)), module].join(' → '))
    if (done.has(module)) return
    done.add(module)
    for (const next of imports.get(module)!) follow(next, [...way, module])
  }
  for (const module of modules) follow(module, [])
  expect(circles).toEqual([])
})

it('imports go downwards in the order that the README names', () => {
  const readme = readFileSync(join(root, 'README.md'), 'utf8')
  const sentence = /Imports go downwards in this order:[^.]*/.exec(readme)?.[0] ?? ''
  const order = [...sentence.matchAll(/`(\w+)`/g)].map((match) => match[1]!)
  const folderOf = (module: string) => (module.includes('/') ? module.split('/')[0]! : '')
  const folders = new Set(modules.map(folderOf).filter(Boolean))
  expect([...order].sort()).toEqual([...folders].sort())

  // What stands in no folder starts the page: it is above all of them.
  const upwards = modules.flatMap((module) =>
    imports
      .get(module)!
      .filter((used) => order.indexOf(folderOf(used)) < order.indexOf(folderOf(module)))
      .map((used) => `${module} → ${used}`),
  )
  expect(upwards).toEqual([])
})
