/*
 * Checks how the provider's script is loaded and how a search uses its tokens, with a stubbed
 * `google` and with events sent to the script element by hand. The first test builds on the
 * promise that `loadMaps` keeps between calls, so its steps depend on their order.
 */
import { expect, test, vi } from 'vitest'
import { root } from '#framework/root'
import { settings } from '#settings'
import { loadGoogleMaps } from './googleMaps'
import { loadMaps } from './maps'

test("the provider's script is asked for with the key, again after a failure, and then never more", async () => {
  settings.maps = 'google'
  const scripts = () => [...document.querySelectorAll('script')]
  async function answer(event: 'load' | 'error') {
    const loading = loadMaps()
    // The script appears only after the dynamic import of the provider's code.
    await vi.waitUntil(() => scripts().length, 20_000)
    scripts()[0]!.dispatchEvent(new Event(event))
    return loading
  }
  await expect(loadMaps()).rejects.toThrow('no key')
  root.RootData = { Config: { Google_JS_Key: 'a&b' } }
  await expect(answer('error')).rejects.toThrow('did not load')
  // The script has loaded but there is no `google.maps`, which must count as a failure too.
  await expect(answer('load')).rejects.toThrow('did not load')
  vi.stubGlobal('google', { maps: {} })
  expect(await answer('load')).toBe(await loadMaps())
  // Of three tries one script is left, and the `&` has not split the key.
  expect(scripts().map(({ src }) => new URL(src).searchParams.get('key'))).toEqual(['a&b'])
})

test('a search of places keeps one token until a place is chosen', async () => {
  const tokens: object[] = []
  const placePrediction = { text: { text: 'Salem' }, toPlace: () => ({ fetchFields() {} }) }
  const fetchAutocompleteSuggestions = ({ sessionToken }: { sessionToken: object }) => {
    tokens.push(sessionToken)
    return { suggestions: [{ placePrediction }] }
  }
  const places = { AutocompleteSessionToken: class {}, AutocompleteSuggestion: { fetchAutocompleteSuggestions } }
  vi.stubGlobal('google', { maps: { places } })
  const loading = loadGoogleMaps('key')
  document.head.lastElementChild!.dispatchEvent(new Event('load'))
  const { searchPlaces } = await loading

  const search = searchPlaces()
  await search('Sa')
  await (await search('Sal'))[0]!.place()
  await search('Bend')
  await searchPlaces()('Sa')
  // Each token is shown as the index of its first use: the first two questions share 0, the choice
  // brings a new token at 2, and a second search begins with its own at 3.
  expect(tokens.map((token) => tokens.indexOf(token))).toEqual([0, 0, 2, 3])
})
