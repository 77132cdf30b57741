import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

/** Lists whose work is packed into the page, with each licence in full: notices.txt is installed with the program. */
export function notices(): Plugin {
  return {
    name: 'notices',
    generateBundle(_, bundle) {
      const folders = new Set<string>()
      for (const part of Object.values(bundle)) {
        for (const module of part.type === 'chunk' ? part.moduleIds : []) {
          const folder = /^\0?(.*\/node_modules\/(?:@[^/]+\/)?[^/]+)\//.exec(module)?.[1]
          if (folder) folders.add(folder)
        }
      }
      const texts = [...folders].sort().map((folder) => {
        const { name, version, license } = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'))
        const files = readdirSync(folder).filter((file) => /^(licen[cs]e|notice|copying)/i.test(file))
        if (!files.length && !license) this.error(`${name} has no licence`)
        return [`${name} ${version} (${license})`, ...files.sort().map((file) => readFileSync(join(folder, file), 'utf8'))]
      })
      const icons = new URL('src/ui/icons.license.txt', import.meta.url)
      texts.push(['Lucide icons', readFileSync(icons, 'utf8')])
      const source = texts.map((parts) => parts.map((part) => part.trim()).join('\n\n')).join(`\n\n${'-'.repeat(80)}\n\n`)
      this.emitFile({ type: 'asset', fileName: 'notices.txt', source: `${source}\n` })
    },
  }
}
