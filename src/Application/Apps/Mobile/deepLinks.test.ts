/*
 * Checks where deepLink leads, by handing it addresses and reading what the spies on navigation.go
 * and window.open were given. States are registered first, because a slug without an alias is
 * looked up among them.
 */
import { expect, test, vi } from 'vitest'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { personNote } from '#platform/person-note'
import { settings } from '#settings'
import { deepLink } from './deepLinks'

test('a link of the web app opens what it stands for', () => {
  navigation.state('app', { abstract: true, url: '' })
  // With goal before goals, /my-goals shows that a state that needs nothing else wins over an
  // earlier one that needs an id. /surveys has no such rival, so the state with an id is taken.
  const addresses = {
    account: '/my-account',
    dashboard: '/dashboard/{showhelp}',
    timeline: '/timeline',
    survey: '/surveys/{id}',
    goal: '/my-goals/goal/:id',
    goals: '/my-goals',
  }
  for (const [name, url] of Object.entries(addresses)) navigation.state(`app.${name}`, { url })
  const go = vi.spyOn(navigation, 'go').mockResolvedValue()
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  root.APIServerDomain = 'https://api.test'

  // Gives the first navigation, or undefined if there was none. Spreading turns absent params into
  // {}.
  const opened = (path: string) => {
    go.mockClear()
    deepLink({ url: `https://${settings.webAppHost}${path}` })
    return go.mock.calls.map(([state, params, options]) => [state, { ...params }, options])[0]
  }
  const reload = { reload: true }
  // The first has no slash after the host; the second leaves one empty part, which is dropped.
  expect(opened('')).toBeUndefined()
  expect(opened('/')).toBeUndefined()
  // In the survey link each pair keeps its first two pieces: from=mail=1 gives mail, and bare gets
  // undefined, which toEqual passes over.
  for (const [path, state, params = {}] of [
    ['/learn', 'app.learn'],
    ['/learn/42/', 'app.learnitem', { learnContentID: '42' }],
    ['/rewards', 'app.rewards'],
    ['/benefit/earnings#plan', 'app.rewards', { tab: 'earnings', hash: 'plan' }],
    ['/history', 'app.timeline'],
    ['/add-activity/self-report/77/true', 'app.addactivity'],
    ['/my-account', 'app.account'],
    ['/my-goals', 'app.goals'],
    ['/surveys?id=7&from=mail=1&bare', 'app.survey', { id: '7', from: 'mail' }],
    ['/dashboard', 'app.dashboard'],
    ['/constructor', 'app.dashboard'],
    ['/confirm?x=1', 'app.dashboard', { x: '1' }],
  ] as const) {
    expect(opened(path), path).toEqual([state, params, reload])
  }
  const onWebsite = ['/preferences?iid=x', '/eligibility-upload/review/3', '/add-activity/review/a1']
  expect(onWebsite.map(opened)).toEqual(onWebsite.map(() => undefined))
  const inBrowser = () => open.mock.calls.map(([url]) => String(url).replace('https://api.test', ''))
  // The confirm link stands first because the loop above opened it too, besides going to the
  // dashboard, and open hasn't been cleared since.
  expect(inBrowser()).toEqual(['/confirm?x=1', ...onWebsite])

  const reset = '/login?reset=AB12&email=a%40b.test'
  for (const isSignedIn of [false, true]) {
    vi.spyOn(personNote, 'namesSomebody').mockReturnValue(isSignedIn)
    open.mockClear()
    expect([!!opened(reset), inBrowser()]).toEqual(isSignedIn ? [false, [reset]] : [true, []])
  }

  go.mockClear()
  deepLink({ url: 'https://elsewhere.test/learn' })
  expect(go).not.toHaveBeenCalled()
})
