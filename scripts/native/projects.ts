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

const run = (command: string, args: string[], cwd?: string) => execFileSync(command, args, { cwd, stdio: 'inherit' })
/** Its command wants a newer Node than the rest of the project. Only the first run fetches that. */
const capacitor = (...args: string[]) =>
  run('npx', ['--yes', '--prefer-offline', '--package=node@22', 'node', 'node_modules/@capacitor/cli/bin/capacitor', ...args])

// It keeps the modules that `config.xml` names.
run(process.execPath, ['scripts/apply-modules.js'], 'node_modules/cordova.plugins.diagnostic')

for (const [platform, complete] of Object.entries({ android: completeAndroid, ios: completeIOS })) {
  // The Cordova plugins come as pods.
  if (!existsSync(platform)) capacitor('add', platform, '--packagemanager', 'CocoaPods')
  complete(shell)
  capacitor('sync', platform)
}
