import { readdirSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { basename, dirname, join } from 'node:path'
import type { Plugin } from 'vite'

const source = join(dirname(createRequire(import.meta.url).resolve('quasar/package.json')), 'src')
const prefix = 'virtual:quasar/'

/** Whichever sheet a page loads first: this is the order of the layers. */
const order = '@layer reset, base, components, utilities\n'

/** Texts that grow with the size that a person has chosen for them, where the library has pixels. */
const textSizes = '$button-font-size: .875rem\n$field-label-font-size: 1rem\n$field-dense-label-font-size: .875rem\n'

/** Styles that a module needs beside those of its own folder. */
const elsewhere: Record<string, string[]> = {
  'composables/private.use-field': ['components/field/QField.sass'],
  'components/markup-table': ['components/table/QTable.sass'],
}

/** Gives each of Quasar's components in a bundle its own styles, where the library has them in one large sheet. */
export function quasarStyles(): Plugin {
  let serves = false
  return {
    name: 'kestrova:quasar-styles',
    config: () => ({ css: { preprocessorOptions: { sass: { quietDeps: true, silenceDeprecations: ['import', 'global-builtin'] } } } }),
    configResolved: ({ command }) => void (serves = command === 'serve'),
    resolveId: (id) => (id.startsWith(prefix) ? id : null),
    load(id) {
      if (!id.startsWith(prefix)) return null
      // While developing the library is one module, which brings no styles along.
      const files = id === `${prefix}components.sass` ? (serves ? allStyles() : []) : [id.slice(prefix.length)]
      return inLayer(files)
    },
    transform(code, id) {
      if (serves || !id.startsWith(source) || !id.endsWith('.js')) return null
      const folder = dirname(id.slice(source.length + 1))
      const imports = [...stylesIn(folder), ...(elsewhere[folder] ?? [])].map((file) => `import '${prefix}${file}'`)
      return imports.length ? { code: `${imports.join('\n')}\n${code}`, map: null } : null
    },
  }
}

const stylesIn = (folder: string) =>
  readdirSync(join(source, folder))
    .filter((file) => file.endsWith('.sass'))
    .map((file) => `${folder}/${basename(file)}`)

const allStyles = () => [...readFileSync(join(source, 'css/index.sass'), 'utf8').matchAll(/'\.\.\/(.+\.sass)'/g)].map((match) => match[1]!)

function inLayer(files: string[]) {
  const load = (file: string) => `@import '${join(source, file)}'\n`
  const variables = textSizes + ['css/helpers/string.sass', 'css/helpers/math.sass', 'css/variables.sass'].map(load).join('')
  return files.length ? `${order}${variables}@layer components\n${files.map((file) => `  ${load(file)}`).join('')}` : ''
}
