/*
 * Runs the whole check of the project, one step after another, with the packages and the browser
 * installed first. `execFileSync` throws when a command fails, so the first failure skips the rest
 * and ends with code 1.
 */
import { execFileSync } from 'node:child_process'
import { installChromium, installPackages } from './install.mjs'

const step = (title, command, ...args) => {
  console.log(`\n— ${title}`)
  execFileSync(command, args, { stdio: 'inherit', env: process.env })
}

try {
  installPackages()
  await installChromium()
  step('Types', 'npx', 'vue-tsc', '--noEmit')
  step('Format', 'npx', 'prettier', '--check', '.', '--cache', '--log-level', 'warn')
  step('Lint', 'npx', 'eslint', '.', '--cache', '--cache-location', 'node_modules/.cache/eslint/')
  step('Unit tests', 'npx', 'vitest', 'run')
  step('The three bundles', process.execPath, 'scripts/build.mjs')
  // Arguments of this script reach only this step, for instance to pick one test.
  step('The running app', 'npx', 'playwright', 'test', ...process.argv.slice(2))
} catch (error) {
  console.error(`\nFailed: ${error.message}`)
  process.exit(1)
}
