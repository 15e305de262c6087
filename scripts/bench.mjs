/*
 * Installs the packages and Chromium, builds, then runs the benchmark with the caller's own
 * arguments.
 */
import { execFileSync } from 'node:child_process'
import { installChromium, installPackages } from './install.mjs'

installPackages()
await installChromium()
await import('./build.mjs')
execFileSync(process.execPath, ['--import', 'tsx', 'scripts/bench/main.ts', ...process.argv.slice(2)], { stdio: 'inherit' })
