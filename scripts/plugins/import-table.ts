import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'
import type { ImportTable } from '../../src/Framework/chunks.ts'
import { appChunk, chunksOf } from './app-chunk.ts'

/** What stands for the table's address in `src/Framework/chunks.ts`. */
const placeholder = '/dist/import-table.json'
/** A file of more characters is a library such as the charts or the editor. */
const heavyFrom = 100_000

const fileList = /^const __vite__mapDeps=.*?m\.f=(\[.*?\]).*\n/
const plainImport = /\(\)=>import\([`"][^`"]+[`"]\)((?:\.then\([^()]*\))?),__vite__mapDeps\((\[[\d,]*\])\)/g
const anyImport = /__vite__mapDeps\((\[[\d,]*\])\)/g

/** Gives each lazy import a number in place of its files, whose names no compression can shorten. */
export function numberImports(code: string) {
  const files = JSON.parse(fileList.exec(code)?.[1] ?? '[]') as string[]
  const filesAt = (places: string) => (JSON.parse(places) as number[]).map((place) => files[place]!)
  const imports: string[][] = []
  const numbered = code
    .replace(fileList, '')
    .replace(plainImport, (_, then: string, places: string) => `e=>import(e)${then},${imports.push(filesAt(places)) - 1}`)
    .replace(anyImport, (_, places: string) => JSON.stringify(filesAt(places)))
  return { code: numbered, imports }
}

/** Moves the files of the first bundle's lazy imports into a table beside it, so that a further screen costs the start a few bytes. */
export function importTable(build: string): Plugin {
  return {
    name: 'kestrova:import-table',
    apply: 'build',
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const app = appChunk(build, bundle)
        if (!app) return
        const { code, imports } = numberImports(app.code)
        if (!imports.length) this.error('The lazy imports of the first bundle have a form that this plugin does not know.')
        const heavy = chunksOf(bundle)
          .filter((chunk) => chunk.code.length > heavyFrom)
          .map(({ fileName }) => fileName)
        const source = JSON.stringify({ imports, heavy } satisfies ImportTable)
        const fileName = `dist/imports-${createHash('sha256').update(source).digest('base64url').slice(0, 8)}.json`
        this.emitFile({ type: 'asset', fileName, source })
        app.code = code
        for (const chunk of chunksOf(bundle)) chunk.code = chunk.code.replace(placeholder, `/${fileName}`)
      },
    },
  }
}
