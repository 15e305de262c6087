import { execFileSync } from 'node:child_process'
import { writeFile } from 'node:fs/promises'
import { expect, test } from './fixtures'

test('the first calls share one handle, and common tools verify what the device signs', async ({ page }, info) => {
  const calls: Record<string, unknown>[] = []
  page.on('request', (request) => request.url().includes('/ajax/') && calls.push(request.postDataJSON() as Record<string, unknown>))
  await page.goto('/')
  await expect.poll(() => calls.some(({ svc }) => svc === 'Menu')).toBe(true)
  expect(calls.filter(({ svc }) => svc === 'Auth\\AuthMobileSession')).toHaveLength(1)

  const { sign, ...members } = calls.find(({ svc }) => svc === 'Menu')!
  const [publickey, text] = await page.evaluate((signed) => [Kestrova.KeyManager.publickey, canonicalize(signed)] as const, members)
  const file = (name: string) => info.outputPath(name)
  await writeFile(file('key.pub'), `${publickey}\n`)
  await writeFile(file('text'), text)
  await writeFile(file('signature'), Buffer.from(sign as string, 'base64'))
  await writeFile(file('key.pem'), execFileSync('ssh-keygen', ['-e', '-m', 'PKCS8', '-f', file('key.pub')]))
  const verdict = execFileSync('openssl', ['dgst', '-sha256', '-verify', file('key.pem'), '-signature', file('signature'), file('text')])
  expect(verdict.toString()).toBe('Verified OK\n')
})
