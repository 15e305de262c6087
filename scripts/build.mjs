/*
 * Installs the packages if needed, then builds the three targets side by side, each in its own
 * Node process; one that fails rejects the whole.
 */
import { spawn } from 'node:child_process'
import { installPackages } from './install.mjs'

installPackages()
if (!process.env.KESTROVA_SETTINGS) console.log('Building for the sandbox: name the settings of a deployment in KESTROVA_SETTINGS.')
const build = (name) =>
  new Promise((resolve, reject) => {
    const vite = spawn(process.execPath, ['--import', 'tsx', 'scripts/build-one.ts', name], { stdio: 'inherit' })
    vite.on('exit', (code) => (code ? reject(new Error(`The ${name} build failed.`)) : resolve()))
  })
await Promise.all(['mobile', 'web', 'api'].map(build))
