import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

/** Quasar's classes for columns, gaps, paddings and margins: about a thousand, of which few are ever written. */
const layoutClasses = /(?<=\.)(?:col|offset|q-gutter|q-col-gutter|q-[pm][atrblxy])-[\w-]+/g
const folders = [
  'src',
  'sandbox/samples',
  'node_modules/quasar/src/components',
  'node_modules/quasar/src/composables',
  'node_modules/quasar/src/plugins',
]

/** Leaves out the layout classes that no source names. So write their names whole, never `col-${width}`. */
export function usedUtilities(root: string): Plugin {
  let words: Set<string> | undefined
  const isUsed = (selector: string) => (selector.match(layoutClasses) ?? []).every((name) => (words ??= wordsIn(root)).has(name))
  return {
    name: 'kestrova:used-utilities',
    apply: 'build',
    config: () => ({
      css: {
        postcss: {
          plugins: [
            {
              postcssPlugin: 'used-utilities',
              Once(sheet) {
                if (!sheet.source?.input.file?.endsWith('quasar.sass')) return
                sheet.walkRules((rule) => {
                  const used = rule.selectors.filter(isUsed)
                  if (used.length) rule.selectors = used
                  else rule.remove()
                })
              },
            },
          ],
        },
      },
    }),
  }
}

function wordsIn(root: string) {
  const files = folders.flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' }).map((file) => join(root, folder, file)),
  )
  const sources = files.filter((file) => /(?<!\.test)\.(vue|ts|js)$/.test(file))
  return new Set(sources.flatMap((file) => readFileSync(file, 'utf8').match(/[\w-]+/g) ?? []))
}
