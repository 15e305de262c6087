import { quasar } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import type { InlineConfig, Plugin } from 'vite'
import { defineConfig } from 'vitest/config'

export const builds = ['mobile', 'web', 'api'] as const
export type Build = (typeof builds)[number]

const root = fileURLToPath(new URL('.', import.meta.url))

/**
 * Writes an import beside each `templateUrl`, so that a bundle holds only the screens its build registers. It is a
 * lazy one, except where `first: true` follows: these screens are needed just when nothing can be fetched.
 */
function templateImports(): Plugin {
  return {
    name: 'kestrova:template-imports',
    enforce: 'pre',
    transform(code, id) {
      if (!id.startsWith(`${root}Application/`) || !id.endsWith('.ts') || !code.includes('templateUrl:')) return null
      const imports: string[] = []
      const body = code.replace(/templateUrl: '((?:Templates|Partials)\/[^']+)'(,\s*first: true)?/g, (line, template: string, first?: string) => {
        const file = `'/src/${template}.vue'`
        if (!first) return `${line}, template: () => import(${file})`
        imports.push(`import template${imports.length} from ${file}`)
        return `${line}, template: () => Promise.resolve({ default: template${imports.length - 1} })`
      })
      return [...imports, body].join('\n')
    },
  }
}

/** Pictures stand in `public` under the addresses that templates give: none is an import. */
const vueFiles = () => vue({ template: { transformAssetUrls: false } })

/** The one main page serves every build: it names the entry of the build at hand. */
function mainPage(build: Build): Plugin {
  return {
    name: 'kestrova:main-page',
    transformIndexHtml: { order: 'pre', handler: (html) => html.replaceAll('%BUILD%', build) },
  }
}

export function configFor(build: Build): InlineConfig {
  return {
    configFile: false,
    root,
    cacheDir: `node_modules/.vite/${build}`,
    define: { 'Environment.purpose': JSON.stringify(build) },
    plugins: [templateImports(), mainPage(build), vueFiles(), quasar({ autoImportComponentCase: 'kebab' })],
    build: { outDir: `dist/${build}`, emptyOutDir: true, target: 'es2022', chunkSizeWarningLimit: 1500 },
  }
}

export default defineConfig({
  plugins: [templateImports(), vueFiles(), quasar({ autoImportComponentCase: 'kebab' })],
  test: {
    environment: 'jsdom',
    include: ['Application/**/*.test.ts', 'src/**/*.test.ts', 'sandbox/**/*.test.ts'],
    setupFiles: ['tests/unit-setup.ts'],
    restoreMocks: true,
    unstubGlobals: true,
    server: { deps: { inline: ['quasar'] } },
  },
})
