import { minify, transformWithOxc, type HtmlTagDescriptor, type Plugin, type Rollup } from 'vite'
import { readFile } from 'node:fs/promises'
import type { Settings } from '../../settings'
import { appChunk } from './app-chunk.ts'

/** Fits the one main page to a build: its settings, its monitoring agent, and hints to the browser what comes next. */
export function mainPage(build: string, settings: Settings): Plugin[] {
  return [
    {
      name: 'kestrova:main-page',
      transformIndexHtml: {
        order: 'pre',
        async handler(html) {
          const page = build === 'mobile' ? html : withoutPhone(html)
          const filled = page.replace(/%(\w+)%/g, (_, name: string) => String(settings[name as keyof Settings]))
          const agent = settings.monitoring && `<script>${await monitoringAgent(settings.monitoring)}</script>\n    `
          // A function, since the script may hold "$&" or its kin.
          return agent ? filled.replace('<script', (next) => agent + next) : filled
        },
      },
    },
    {
      name: 'kestrova:early-files',
      apply: 'build',
      transformIndexHtml: { order: 'post', handler: (_, { bundle }) => earlyFiles(appChunk(build, bundle!)) },
    },
  ]
}

/** The other builds show no start-up mask, and let people zoom. */
const withoutPhone = (html: string) => html.replace(/<!-- phone:.*<!-- \/phone -->/s, '').replace(', maximum-scale=1, user-scalable=no', '')

/** The agent stands in the page itself, so that it's there before any other script runs. */
async function monitoringAgent(configuration: object) {
  const file = 'src/Platform/monitoring-agent.ts'
  const { code } = await transformWithOxc(await readFile(file, 'utf8'), file, { define: { MONITORING: JSON.stringify(configuration) } })
  return (await minify(file, code)).code
}

/** The loader asks for the app's bundle; the browser may begin with it before the loader has arrived. */
function earlyFiles(app: Rollup.OutputChunk | undefined): HtmlTagDescriptor[] {
  if (!app) return []
  const link = (attrs: Record<string, string>): HtmlTagDescriptor => ({
    tag: 'link',
    attrs: { ...attrs, 'data-early': true },
    injectTo: 'head',
  })
  return [
    ...[app.fileName, ...app.imports.filter((file) => !file.endsWith('loader.js'))].map((file) =>
      link({ rel: 'modulepreload', href: `/${file}` }),
    ),
    // Scripts wait for the sheet. One that fails leaves the page, and the loader fetches it like any later one.
    ...[...app.viteMetadata!.importedCss].map((file) => link({ rel: 'stylesheet', href: `/${file}`, onerror: 'this.remove()' })),
  ]
}
