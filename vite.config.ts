import { quasar } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { InlineConfig } from 'vite'
import { defineConfig } from 'vitest/config'
import { targetOf } from './scripts/oldest-systems.ts'
import { classFiles } from './scripts/plugins/class-files.ts'
import { compileAhead } from './scripts/plugins/compile-ahead.ts'
import { iconsInPlace } from './scripts/plugins/icons-in-place.ts'
import { importTable } from './scripts/plugins/import-table.ts'
import { lazyImports } from './scripts/plugins/lazy-imports.ts'
import { mainPage } from './scripts/plugins/main-page.ts'
import { packageManifests } from './scripts/plugins/package-manifests.ts'
import { quasarStyles } from './scripts/plugins/quasar-styles.ts'
import { templateImports } from './scripts/plugins/template-imports.ts'
import { usedUtilities } from './scripts/plugins/used-utilities.ts'
import { local } from './src/Application/Apps/Local.ts'
import type { Settings } from './settings'

export const builds = ['mobile', 'web', 'api'] as const
export type Build = (typeof builds)[number]

const root = fileURLToPath(new URL('.', import.meta.url))

/**
 * Pictures stand in `public` under the addresses that templates give: none is an import. A template's comments are for its
 * reader alone, and one beside its only element would keep attributes from that.
 */
const vueFiles = () => vue({ template: { transformAssetUrls: false, compilerOptions: { comments: false } } })

export async function configFor(build: Build): Promise<InlineConfig> {
  const settingsFile = resolve(root, process.env.KESTROVA_SETTINGS ?? 'settings.ts')
  const { settings } = (await import(settingsFile)) as { settings: Settings }
  return {
    configFile: false,
    root,
    cacheDir: `node_modules/.vite/${build}`,
    resolve: { alias: { '#settings': settingsFile } },
    define: {
      'Environment.purpose': JSON.stringify(build),
      // A deployment has no simulated phone, and carries none of what serves one.
      ...(process.env.KESTROVA_SETTINGS && { 'window.simulator': 'undefined' }),
    },
    // Libraries that only lazy code uses would otherwise be found late, and the page loaded afresh.
    optimizeDeps: { entries: ['index.html', 'src/**/*.{ts,vue}', '!**/*.test.ts'] },
    plugins: [
      classFiles(build, root),
      lazyImports(),
      importTable(build),
      // Behind what looks for a bundle's first line.
      compileAhead(build),
      templateImports(),
      mainPage(build, settings),
      vueFiles(),
      quasarStyles(),
      usedUtilities(root),
      quasar({ autoImportComponentCase: 'kebab' }),
      iconsInPlace(),
      build === 'mobile' && packageManifests('dist/mobile', local.CurrentVersion),
    ],
    build: {
      outDir: `dist/${build}`,
      emptyOutDir: true,
      target: targetOf(build),
      chunkSizeWarningLimit: 1500,
      assetsDir: 'dist',
      license: { fileName: 'dist/licenses.md' },
      rolldownOptions: { output: { entryFileNames: 'dist/loader.js' }, checks: { pluginTimings: false } },
    },
  }
}

export default defineConfig({
  // `vitest related` reads the sources as for a server, for which the other way of importing components declares names twice.
  plugins: [templateImports(), vueFiles(), quasar({ autoImportComponentCase: 'kebab', astAutoImport: false })],
  test: {
    environment: 'jsdom',
    include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts', 'scripts/**/*.test.ts'],
    setupFiles: ['tests/unit-setup.ts'],
    // The sandbox's server has the machine's time zone, and some members of the tests have one of their own.
    env: { TZ: 'UTC' },
    // From version 25 on Node has a `localStorage` of its own, and Vitest would leave out the one of jsdom.
    execArgv: 'localStorage' in globalThis ? ['--no-webstorage'] : [],
    restoreMocks: true,
    // Generous, since other work may keep the machine busy.
    testTimeout: 120_000,
    hookTimeout: 120_000,
    unstubGlobals: true,
    server: { deps: { inline: ['quasar'] } },
  },
})
