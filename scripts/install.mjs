import { execFileSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

const run = (command, ...args) => execFileSync(command, args, { stdio: 'inherit' })

/** Installs the packages unless they are there as the lock file names them. */
export function installPackages() {
  const installed = 'node_modules/.package-lock.json'
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync('package-lock.json').mtimeMs) return
  console.log('Installing packages...')
  run('npm', 'ci', '--no-fund', '--no-audit', '--loglevel=error')
}

const onPath = (name) => {
  try {
    return execFileSync('which', [name], { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim()
  } catch {
    return ''
  }
}

/** The Chromium that drives the tests: CHROMIUM, else one on the PATH, else the system's package, else Playwright's own. */
export function installChromium() {
  const find = () =>
    process.env.CHROMIUM || ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome'].map(onPath).find(Boolean)
  const mayInstall = process.getuid?.() === 0 && onPath('apt-get')
  if (!find() && mayInstall)
    try {
      console.log('Installing Chromium...')
      run('apt-get', 'update', '-qq')
      run('apt-get', 'install', '-y', '-qq', 'chromium-headless-shell')
    } catch {
      console.log("Playwright's own is taken instead.")
    }
  const found = find()
  // Without a name, Playwright takes its own.
  if (found) process.env.CHROMIUM = found
  else run('npx', 'playwright', 'install', '--only-shell', ...(mayInstall ? ['--with-deps'] : []), 'chromium')
}
