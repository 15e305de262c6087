import { createPrivateKey, createPublicKey, verify } from 'node:crypto'
import { beforeEach, expect, test, vi } from 'vitest'
import { KeyManager } from './KeyManager'
import { LocalStorage } from './LocalStorage'

const store = new LocalStorage({ type: 'test' })
beforeEach(() => localStorage.clear())

test('the first start makes a pair, which is stored as PKCS#1 and signs from then on', async () => {
  const first = new KeyManager(store)
  const signature = Buffer.from(await first.sign('a text with ü'), 'base64')

  const pem = (await store.getItem('local-key'))!
  expect(pem).toMatch(/^-----BEGIN RSA PRIVATE KEY-----\n/)
  const key = createPrivateKey(pem)
  expect(key.asymmetricKeyDetails).toMatchObject({ modulusLength: 2048, publicExponent: 65537n })
  expect(verify('sha256', Buffer.from('a text with ü'), createPublicKey(key), signature)).toBe(true)

  const next = new KeyManager(store)
  expect(await next.sign('a text with ü')).toBe(signature.toString('base64'))
  expect(next.publickey).toBe(first.publickey)
  expect(next.localCert).toBe(pem)
})

test('a stored key that is none is reported and replaced; a store that fails loses nothing', async () => {
  const reported = vi.spyOn(console, 'error').mockImplementation(() => {})
  await store.setItem('local-key', 'no key')
  await new KeyManager(store).sign('text')
  expect(reported).toHaveBeenCalledOnce()
  const replaced = await store.getItem('local-key')
  expect(replaced).toContain('PRIVATE KEY')

  vi.spyOn(store, 'getItem').mockRejectedValueOnce(new Error('locked'))
  expect(await new KeyManager(store).sign('text')).toHaveLength(344)
  expect(await store.getItem('local-key')).toBe(replaced)
})

test('a page that is refused locks signs all the same', async () => {
  vi.stubGlobal('navigator', { locks: { request: () => Promise.reject(new DOMException('Access is denied', 'SecurityError')) } })
  expect(await new KeyManager(store).sign('text')).toHaveLength(344)
  vi.unstubAllGlobals()
})
