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

/** Puts into CHROMIUM what starts: the browser that it names, else one on the PATH, else Playwright's own, which has no name. */
async function findChromium() {
  const { chromium } = await import('@playwright/test')
  const named = process.env.CHROMIUM
  const others = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome'].map(onPath).filter(Boolean)
  for (const executablePath of named ? [named] : [...others, ''])
    try {
      await (await chromium.launch({ executablePath, timeout: 60_000 })).close()
      process.env.CHROMIUM = executablePath
      return true
    } catch {
      // The next one may start.
    }
  if (named) throw new Error(`${named}, which CHROMIUM names, does not start.`)
  return false
}

const tryTo = (...command) => {
  try {
    run(...command)
  } catch {
    // Whether a browser starts now tells more.
  }
}

/** The Chromium that drives the tests. Only if none starts is one installed: the system's package, else Playwright's own. */
export async function installChromium() {
  if (await findChromium()) return
  console.log('Installing Chromium...')
  const hasApt = onPath('apt-get')
  const isRoot = process.getuid?.() === 0
  if (hasApt && isRoot) {
    tryTo('apt-get', 'update', '-qq')
    tryTo('apt-get', 'install', '-y', '-qq', 'chromium-headless-shell')
    if (await findChromium()) return
  }
  const install = (withLibraries) => ['npx', 'playwright', 'install', ...(withLibraries ? ['--with-deps'] : []), '--only-shell', 'chromium']
  tryTo(...install(hasApt && isRoot))
  if (await findChromium()) return
  throw new Error(`no browser starts. Put a Chromium on the PATH, or run: ${install(hasApt).join(' ')}`)
}
