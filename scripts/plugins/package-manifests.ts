import { createHash } from 'node:crypto'
import { globSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

const folders = ['audio', 'css', 'directives', 'dist', 'fonts', 'img']
const pages = ['favicon.ico', 'index.html', 'manifest.json', 'offline.html', 'service-worker.js', 'start.html']

/** Lists the phone package's files with their digests, for the updates that the app takes of itself. */
export function packageManifests(folder: string): Plugin {
  return {
    name: 'kestrova:package-manifests',
    apply: 'build',
    closeBundle() {
      const text = JSON.stringify(packageFiles(folder), null, 1)
      writeFileSync(join(folder, 'pro-manifest.json'), text)
      writeFileSync(join(folder, 'live-update-manifest.json'), JSON.stringify({ payload: Buffer.from(text).toString('base64') }))
    },
  }
}

function packageFiles(folder: string) {
  return files.map((href) => {
    const content = readFileSync(join(folder, href))
    const digest = (name: string) => `${name}-${createHash(name).update(content).digest('base64')}`
    return { href, size: content.length, integrity: ['sha256', 'sha384', 'sha512'].map(digest).join(' ') }
  })
}
