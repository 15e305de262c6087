/*
 * Bundles the panel's script, serves it under its own address and puts a tag for it into the
 * page's head, through `withPanel` directly or as a Vite plugin.
 */
import type { ServerResponse } from 'node:http'
import { build, type Plugin, type Rollup } from 'vite'
import { resolve } from 'node:path'

const address = '/sandbox/panel.js'
const tag = `<script src="${address}"></script>`
const root = resolve(import.meta.dirname, '../..')
let script: Promise<string> | undefined

/** The panel stands ahead of the app's scripts, which look for it when they start. */
export const withPanel = (html: string) => html.replace('</head>', `  ${tag}\n  </head>`)

export const panelInPage = (): Plugin => ({ name: 'sandbox:panel', transformIndexHtml: { order: 'post', handler: withPanel } })

export async function answerPanel(path: string, response: ServerResponse) {
  if (path !== address) return false
  // The promise is stored before it is awaited, so requests that arrive during the build share it.
  script ??= bundle()
  response.writeHead(200, { 'Content-Type': 'text/javascript' }).end(await script)
  return true
}

/**
 * The tag loads a plain script and no module, so the bundle is a single self-contained function,
 * kept in memory.
 */
async function bundle() {
  const result = (await build({
    configFile: false,
    root,
    logLevel: 'error',
    build: { write: false, copyPublicDir: false, rolldownOptions: { input: 'sandbox/panel/panel.ts', output: { format: 'iife' } } },
  })) as Rollup.RolldownOutput
  return result.output[0].code
}
