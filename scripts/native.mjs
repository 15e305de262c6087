/*
 * Installs the packages if needed, builds the mobile app and then has the native projects written;
 * a step that fails throws and stops the rest.
 */
import { execFileSync } from 'node:child_process'
import { installPackages } from './install.mjs'

installPackages()
if (!process.env.KESTROVA_SETTINGS) console.log('Building for the sandbox: name the settings of a deployment in KESTROVA_SETTINGS.')
const run = (...script) => execFileSync(process.execPath, ['--import', 'tsx', ...script], { stdio: 'inherit' })
run('scripts/build-one.ts', 'mobile')
run('scripts/native/projects.ts')
