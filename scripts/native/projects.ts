// Makes the two native projects in the current folder, or brings them up to date. What it doesn't write there stays.
import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import config from '../../capacitor.config.ts'
import { completeAndroid } from './android.ts'
import type { Shell } from './files.ts'
import { completeIOS } from './ios.ts'

const settingsFile = pathToFileURL(resolve(process.env.KESTROVA_SETTINGS ?? 'settings.ts')).href
const { settings, shellSettings } = (await import(settingsFile)) as typeof import('../../settings.ts')
const shell: Shell = { ...settings, ...shellSettings, appId: config.appId!, appName: config.appName! }

const node = (args: string[], cwd?: string) => execFileSync(process.execPath, args, { cwd, stdio: 'inherit' })
const capacitor = (...args: string[]) => node(['node_modules/@capacitor/cli/bin/capacitor', ...args])

// It keeps the modules that `config.xml` names.
node(['scripts/apply-modules.js'], 'node_modules/cordova.plugins.diagnostic')

for (const [platform, complete] of Object.entries({ android: completeAndroid, ios: completeIOS })) {
  if (!existsSync(platform)) capacitor('add', platform)
  complete(shell)
  capacitor('sync', platform)
}
