import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from './fixtures'

const textOf = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.js'))
    .map((name) => readFileSync(join(folder, name), 'utf8'))
    .join('\n')

test('the phone app carries none of the console, and the console none of the phone app', () => {
  const phone = ['You have disconnected from the internet', 'Sorry, the app version you are using is no longer supported']
  const console = ['You are using an outdated browser', 'Workload Settings', 'custom_eligibility_endpoints']
  const [inPhone, inConsole] = [textOf('dist/mobile'), textOf('dist/web')]
  const found = (texts: string[], bundle: string) => texts.filter((text) => bundle.includes(text))
  expect([found(phone, inPhone), found(console, inPhone)]).toEqual([phone, []])
  expect([found(phone, inConsole), found(console, inConsole)]).toEqual([[], console])
})
