import type { Plugin } from 'vite'

/**
 * Writes an import beside each `templateUrl`, so that a bundle holds only the screens its build registers. It is a
 * lazy one, except where `first: true` follows: these screens are needed just when nothing can be fetched.
 */
export function templateImports(): Plugin {
  return {
    name: 'kestrova:template-imports',
    enforce: 'pre',
    transform(code, id) {
      if (!/\/Application\/.+\.ts$/.test(id) || !code.includes('templateUrl:')) return null
      const imports: string[] = []
      const body = code.replace(
        /templateUrl: '((?:Templates|Partials)\/[^']+)'(,\s*first: true)?/g,
        (line, template: string, first?: string) => {
          const file = `'/src/${template}.vue'`
          if (!first) return `${line}, template: () => import(${file})`
          imports.push(`import template${imports.length} from ${file}`)
          return `${line}, template: () => Promise.resolve({ default: template${imports.length - 1} })`
        },
      )
      return [...imports, body].join('\n')
    },
  }
}
