import type { Plugin } from 'vite'
import { appChunk, chunksOf } from './app-chunk.ts'

/** Chromium reads it at the top of a script; other browsers see a comment. */
const hint = '//# allFunctionsCalledOnLoad\n'

/** Has the code that each start runs compiled while it arrives, beside the page's own work, and not function by function at the first call. */
export function compileAhead(build: string): Plugin {
  return {
    name: 'kestrova:compile-ahead',
    apply: 'build',
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const app = appChunk(build, bundle)
        for (const chunk of chunksOf(bundle)) if (chunk.isEntry || chunk === app) chunk.code = hint + chunk.code
      },
    },
  }
}
