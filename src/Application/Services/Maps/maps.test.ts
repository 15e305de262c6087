import { expect, test, vi } from 'vitest'
import { root } from '#framework/root'
import { settings } from '#settings'
import { loadMaps } from './maps'

test("the provider's script is asked for with the key, again after a failure, and then never more", async () => {
  settings.maps = 'google'
  const scripts = () => [...document.querySelectorAll('script')]
  async function answer(event: 'load' | 'error') {
    const loading = loadMaps()
    await vi.waitUntil(() => scripts().length, 20_000)
    scripts()[0]!.dispatchEvent(new Event(event))
    return loading
  }
  await expect(loadMaps()).rejects.toThrow('no key')
  root.RootData = { Config: { Google_JS_Key: 'a&b' } }
  await expect(answer('error')).rejects.toThrow('did not load')
  expect(await answer('load')).toBe(await loadMaps())
  expect(scripts().map(({ src }) => new URL(src).searchParams.get('key'))).toEqual(['a&b'])
})
