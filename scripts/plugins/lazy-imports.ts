import type { Plugin } from 'vite'

/** The build's own helper around lazy imports, which fetches nothing again and can't be told to. */
const helper = '\0vite/preload-helper.js'
const replacement = `
import { importChunk } from '/src/Framework/chunks.ts'
export const __vitePreload = importChunk
export const __vitePreloadThunk = (load, files) => importChunk(load, files).then((open) => open?.())
`

/** Sends every lazy import of a bundle through `importChunk`, which gets the files that belong to it. */
export function lazyImports(): Plugin {
  return {
    name: 'kestrova:lazy-imports',
    apply: 'build',
    enforce: 'pre',
    config: () => ({ build: { modulePreload: { polyfill: false, resolveDependencies } } }),
    load: (id) => (id === helper ? replacement : null),
  }
}

/** The file itself and what it needs, but for the loader, which runs already when something is asked for. */
function resolveDependencies(file: string, dependencies: string[], { hostType }: { hostType: 'html' | 'js' }) {
  if (hostType === 'html') return dependencies
  return [...new Set([file, ...dependencies])].filter((each) => !each.endsWith('/loader.js'))
}
