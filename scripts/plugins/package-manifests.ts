/*
 * After a build is written, this walks its folder and records path, size and three digests of each
 * file that the pattern admits. One list goes out twice: as it is, and in base64 beside the
 * version.
 */
import { createHash } from 'node:crypto'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

/**
 * Neither of the two lists written below matches, so a second build into the same folder doesn't
 * list them.
 */
const managed =
  /^(?:(?:audio|css|directives|dist|fonts|img)\/.*|favicon\.ico|(?:start|index|offline)\.html|manifest\.json|service-worker\.js)$/

/** Lists the phone package's files with their digests, for the updates that the app takes of itself. */
export function packageManifests(folder: string, version: string): Plugin {
  return {
    name: 'kestrova:package-manifests',
    apply: 'build',
    closeBundle() {
      const list = JSON.stringify(packageFiles(folder))
      writeFileSync(join(folder, 'pro-manifest.json'), list)
      writeFileSync(join(folder, 'live-update-manifest.json'), JSON.stringify({ version, payload: Buffer.from(list).toString('base64') }))
    },
  }
}

function packageFiles(folder: string) {
  const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile())
  // The slice cuts the folder and its slash, so `folder` must come without a closing slash or a
  // leading "./". Sorting by bytes gives the same list on every machine, whatever its locale.
  return files
    .map((entry) => join(entry.parentPath, entry.name).slice(folder.length + 1))
    .filter((href) => managed.test(href) && !href.endsWith('.map'))
    .sort((one, other) => Buffer.compare(Buffer.from(one), Buffer.from(other)))
    .map((href) => {
      const content = readFileSync(join(folder, href))
      const digest = (name: string) => `${name}-${createHash(name).update(content).digest('base64')}`
      return { href, size: content.length, integrity: ['sha256', 'sha384', 'sha512'].map(digest).join(' ') }
    })
}
