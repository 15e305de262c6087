import * as icons from '@quasar/extras/material-icons-round'
import type { Plugin } from 'vite'

const iconImport = /import\s*\{([^}]*)\}\s*from\s*["']@quasar\/extras\/material-icons-round["'];?/g

/** Writes each icon into the files that draw it. Their shared module would bring every screen's icons with the first one. */
export function iconsInPlace(): Plugin {
  return {
    name: 'kestrova:icons-in-place',
    apply: 'build',
    transform(code, id) {
      if (id.includes('/node_modules/') || !code.includes('@quasar/extras/material-icons-round')) return null
      return code.replace(iconImport, (_, names: string) =>
        names
          .split(',')
          .map((name) => name.trim())
          .filter(Boolean)
          .map(inPlace)
          .join('\n'),
      )
    },
  }
}

const inPlace = (name: string) => `const ${name} = ${JSON.stringify(icons[name as keyof typeof icons])};`
