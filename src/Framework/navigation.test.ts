/*
 * Runs the shared `navigation` object against a mounted app and checks which screens are built,
 * hidden, shown again or ended. The states are registered once, and before each test the typed
 * text and the kept screens are dropped and home is built afresh. The test screens write what
 * happens to them into `log`, and `typed` decides which of them hold entries. Tests share one
 * browser history and one router, so they look at what changed since the reset rather than at
 * absolute positions.
 */
import { createApp, defineComponent, h, nextTick, onActivated, onDeactivated, onUnmounted } from 'vue'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { broadcast, on } from './events'
import { useLeave } from './leave'
import { navigation } from './navigation'
import { holdEntries, someScreenHoldsEntries, StateView, stateParams } from './screens'
import type { StateRecord } from './states'

/**
 * Only for the types: it lets `broadcast` and `on` accept the event `news` with one text.
 */
declare module './events' {
  interface Events {
    news: [text: string]
  }
}

let log: string[] = []
/** The screens in which something was typed. */
let typed: string[] = []
/** Leaves the screen that was built last. */
let leave: ReturnType<typeof useLeave>
/** Lets the code of `app.goals` arrive. */
let codeArrives: () => void

/** A screen that tells what happens to it. */
const screenOf = (name: string, nested = false): StateRecord['views'] => ({
  menuContent: {
    templateUrl: name,
    template: async () => ({
      default: defineComponent(() => {
        // Read while the screen is built. States without an `id` in their address give undefined,
        // which becomes an empty text below.
        const { id } = stateParams<{ id: string }>()
        log.push(`built ${name}`)
        leave = useLeave()
        // The function is asked later, not now, so a test can change `typed` after the screen was
        // built. The key is name, blank and id, as in "one 1".
        holdEntries(() => typed.includes(`${name} ${id ?? ''}`))
        on('news', (text) => log.push(`${name} got ${text}`))
        onActivated(() => log.push(`shown ${name}`))
        onDeactivated(() => log.push(`hidden ${name}`))
        onUnmounted(() => log.push(`ended ${name}`))
        return () => [h('p', `${name} ${id ?? ''} `), nested ? h(StateView) : null]
      }),
    }),
  },
})

const page = () => document.querySelector('#app')!.textContent?.replace(/\s+/g, ' ').trim()
/**
 * Moves pass through promises, loaded code and the browser's own events for Back. Each turn is a
 * timer, which lets promises and events that are due run first.
 */
const arrived = async () => {
  // Turns instead of a time: a slow machine needs as many, only longer.
  for (let turn = 0; turn < 30; turn++) await new Promise((resolve) => setTimeout(resolve))
  await nextTick()
}

beforeAll(async () => {
  Environment.purpose = 'mobile'
  document.body.innerHTML = '<div id="app"></div>'
  const inner = { 'inner@app.events': screenOf('inner')!.menuContent! }
  navigation
    .state('app', { abstract: true, url: '', views: { '@': { templateUrl: 'frame', template: async () => ({ default: StateView }) } } })
    .state('app.help', { url: '/home/{id}', cache: false, views: screenOf('home') })
    .state('app.events', { url: '/kept/{id}?tab', params: { tab: 'first' }, views: screenOf('kept', true) })
    .state('app.events.edit', { url: '/inner', views: inner })
    .state('app.login', { url: '/login/{reset}/{email}?from', cache: false, secret: ['reset', 'email'], views: screenOf('login') })
    .state('app.challenge', { url: '/list/{id}/{tab}', cache: false, views: screenOf('one') })
    .state('app.challenges', { url: '/list', cache: false, views: screenOf('list') })
  // The promise settles once for the whole run: after the first `codeArrives()` the code of
  // `app.goals` would load without delay.
  const late = new Promise<void>((resolve) => (codeArrives = resolve))
  const slow = screenOf('goals')!.menuContent!
  navigation.state('app.goals', { url: '/goals', views: { menuContent: { ...slow, template: () => late.then(() => slow.template!()) } } })
  // The error is no `HttpFailure`, so `stayWithoutCode` throws it on and the caller of `go` gets
  // it.
  const broken = { ...screenOf('surveys')!.menuContent!, template: () => Promise.reject(new Error('broken code')) }
  navigation.state('app.surveys', { url: '/surveys', views: { menuContent: broken } })
  navigation.otherwise('/home')
  createApp(StateView).mount('#app')
  await navigation.start()
})

// `typed` is emptied first, because building home anew could otherwise raise the question about
// entries. `log` is emptied last, so that it lacks the lines of this reset.
beforeEach(async () => {
  typed = []
  navigation.clearCache()
  await navigation.go('app.help', {}, { reload: true })
  await arrived()
  log = []
})

test('an unknown address leads to the fallback, and parameters of an address may be missing', async () => {
  await navigation.goToPath('/nowhere')
  expect(navigation.current.name).toBe('app.help')
  await navigation.goToPath('/login//')
  expect(navigation.current).toMatchObject({ name: 'app.login', params: {} })
  // The address is decoded, so `a%20b` becomes "a b". `from` is absent altogether, since the
  // address has no query.
  await navigation.goToPath('/login/a%20b/c')
  expect(navigation.current.params).toEqual({ reset: 'a b', email: 'c' })
})

// "/list" also fits "/list/{id}/{tab}" with both parameters missing. The `path` expected is the
// one that was opened, with its capitals and its last slash.
test.each([
  ['/list', 'app.challenges'],
  ['/List/', 'app.challenges'],
  ['/LIST/7', 'app.challenge'],
])('an address without parameters ranks above one that lacks them, in any case: %s', async (path, name) => {
  await navigation.goToPath(path)
  expect(navigation.current).toMatchObject({ name, path })
})

test('secret parameters reach the screen and stay in no address, also not in what the next screen remembers', async () => {
  await navigation.goToPath('/login/code/me?from=mail')
  await arrived()
  expect(page()).toBe('login')
  expect(navigation.current.params).toMatchObject({ reset: 'code', from: 'mail' })
  expect(location.pathname + location.search).toBe('/login?from=mail')
  // The router notes the address before in the state of each new entry. It would hold
  // "/login/code/me" if only the visible address had been changed.
  await navigation.go('app.help')
  expect(JSON.stringify(history.state)).not.toContain('code')
})

test('what is opened while an unknown address still leads to the fallback comes after it', async () => {
  // Each count of ticks lets the second move begin at another stage of the first, from 0 to 19
  // settled promises later. The first is not awaited, as it is meant to be overtaken.
  for (let ticks = 0; ticks < 20; ticks++) {
    await navigation.go('app.help')
    void navigation.goToPath('/nowhere')
    for (let tick = 0; tick < ticks; tick++) await Promise.resolve()
    await navigation.go('app.events', { id: 1 })
    await arrived()
    expect(navigation.current.name, `${ticks} ticks`).toBe('app.events')
  }
})

test('a kept screen waits and then gets the latest news; a rebuilt one ends', async () => {
  await navigation.go('app.events', { id: 1 })
  await arrived()
  expect(log).toContain('ended home')
  await navigation.go('app.help')
  // Emptied before the return, so that "built kept" could only come from the screen being built a
  // second time.
  log = []
  broadcast('news', 'one')
  broadcast('news', 'two')
  await navigation.go('app.events', { id: 1 })
  await arrived()
  expect(log).toContain('kept got two')
  expect(log).not.toContain('kept got one')
  expect(log).not.toContain('built kept')
})

test('the phone keeps a screen for each of the last ten addresses', async () => {
  const visit = async (id: number) => {
    log = []
    await navigation.go('app.events', { id })
    await arrived()
    return log.includes('built kept') ? 'built' : 'kept'
  }
  // After twelve visits 12 is in view, 2 to 11 wait and 1 has ended. Returning to 2 sends 12 to
  // wait in its place, so 11 is still there, while 1 must be built.
  for (let id = 1; id <= 12; id++) await visit(id)
  expect([await visit(2), await visit(11), await visit(1)]).toEqual(['kept', 'kept', 'built'])
})

test('a kept screen with entries outlasts any number of others, and is never asked about', async () => {
  const ask = vi.spyOn(navigation, 'mayLoseEntries')
  const visit = (id: number, more = {}) => navigation.go('app.events', { id, ...more }).then(arrived)
  typed = ['kept 1']
  await visit(1)
  // Fourteen other addresses are more than the ten that are kept, so without its entries the
  // screen of 1 would have ended.
  for (let id = 2; id <= 15; id++) await visit(id)
  // The same address with other parameters has a screen of its own meanwhile.
  await visit(1, { from: 'mail' })
  log = []
  await visit(1)
  expect([log.includes('built kept'), someScreenHoldsEntries(), ask.mock.calls]).toEqual([false, true, []])
  // From here the screens answer that they hold nothing, and the next move applies the usual limit
  // to them again.
  typed = []
  await visit(1, { from: 'mail' })
  expect([log.includes('ended kept'), someScreenHoldsEntries()]).toEqual([true, false])
})

test('a screen that would end with entries asks first, once, unless they are no longer wanted', async () => {
  // The first two answers refuse the move to 2 and the reload, the third allows home. A fourth
  // question would get undefined, which also refuses, and the page would not end at home.
  const answers = [false, false, true]
  const ask = vi.spyOn(navigation, 'mayLoseEntries').mockImplementation(async () => answers.shift()!)
  const open = () => navigation.go('app.challenge', { id: 1 }).then(arrived)
  typed = ['one 1']
  await open()
  await navigation.go('app.challenge', { id: 2 })
  await navigation.reload()
  expect([page(), ask.mock.calls.length]).toEqual(['one 1', 2])
  await navigation.go('app.help')
  // `typed` still names "one 1", so the newly built screen holds entries again and `endsScreen`
  // has a question to spare.
  await open()
  await navigation.go('app.help', {}, { endsScreen: true })
  await arrived()
  expect([page(), ask.mock.calls.length]).toEqual(['home', 3])
})

test('after a "yes" Back leads on while the next screen still loads, and asks nothing more', async () => {
  const ask = vi.spyOn(navigation, 'mayLoseEntries').mockResolvedValue(true)
  ask.mockClear()
  typed = ['one 1']
  await navigation.go('app.challenge', { id: 1 })
  await arrived()
  // Not awaited: this promise can't settle before the code arrives or another move replaces it.
  const late = navigation.go('app.goals')
  await arrived()
  // `app.goals` has no entry in the history yet, so Back leads from "one 1" to home. The "yes"
  // still counts, because a cancelled move doesn't reset `mayLeave`.
  navigation.back()
  await arrived()
  codeArrives()
  await late
  expect([page(), ask.mock.calls.length]).toEqual(['home', 1])
})

test('a "yes" counts no longer once the next screen has failed to load', async () => {
  const ask = vi.spyOn(navigation, 'mayLoseEntries').mockResolvedValue(true)
  ask.mockClear()
  typed = ['one 1']
  await navigation.go('app.challenge', { id: 1 })
  // The failed load resets `mayLeave` and leaves "one 1" in view with its entries, so the move to
  // home asks a second time.
  await expect(navigation.go('app.surveys')).rejects.toThrow('broken code')
  await navigation.go('app.help')
  expect(ask).toHaveBeenCalledTimes(2)
})

test('a screen can be made to wait, also by who goes elsewhere while the next one still loads; and a kept one to end', async () => {
  typed = ['one 1']
  await navigation.go('app.challenge', { id: 1 })
  await arrived()
  // Not awaited, so the next move starts while this one is under way and takes over its
  // `keepsScreen`. Without that, "one 1" would end or be asked about, as its state has `cache:
  // false`.
  void navigation.go('app.help', {}, { keepsScreen: true })
  await navigation.go('app.challenges')
  await arrived()
  expect([page(), someScreenHoldsEntries()]).toEqual(['list', true])
  log = []
  await navigation.go('app.challenge', { id: 1 })
  await arrived()
  // No "built one": the waiting screen itself came back. The list isn't kept and ends once it is
  // hidden.
  expect(log).toEqual(['hidden list', 'shown one', 'ended list'])

  typed = ['kept 1']
  await navigation.go('app.events', { id: 1 }, { endsScreen: true })
  await arrived()
  await navigation.go('app.help', {}, { endsScreen: true })
  await arrived()
  expect([log.includes('ended kept'), someScreenHoldsEntries()]).toEqual([true, false])
})

test.each([false, true])('a screen whose work is done ends without a question; gone on: %s', async (hasGoneOn) => {
  const ask = vi.spyOn(navigation, 'mayLoseEntries').mockClear()
  typed = ['kept 7']
  await navigation.go('app.events', { id: 7 })
  await arrived()
  // Each screen that is built overwrites `leave`, so the function of this one must be held before
  // the list is opened.
  const leaveKept = leave
  if (hasGoneOn) await navigation.go('app.challenges')
  await arrived()
  expect(someScreenHoldsEntries()).toBe(true)
  await leaveKept('app.help')
  await arrived()
  // Work that ends after the user has gone on ends its own screen, but doesn't pull the user from
  // the list to home.
  expect([page(), someScreenHoldsEntries(), ask.mock.calls.length]).toEqual([hasGoneOn ? 'list' : 'home', false, 0])
})

test('other parameters, a reload and a cleared cache build a kept screen anew', async () => {
  const visits = [
    () => navigation.go('app.events', { id: 1 }),
    () => navigation.go('app.events', { id: 2 }),
    () => navigation.go('app.events', { id: 2, from: { list: [1] } }),
    () => navigation.reload(),
  ]
  for (const visit of visits) {
    log = []
    await visit()
    await arrived()
    expect(log).toContain('built kept')
  }
  // `id` was given as a number and comes back as text, since it is read from the address. `tab`
  // comes from the default of the state, and `from` keeps its nested form.
  expect(navigation.current.params).toMatchObject({ id: '2', tab: 'first', from: { list: [1] } })
  log = []
  // The screen in view outlives this call and ends only with the move that follows.
  navigation.clearCache()
  await navigation.go('app.help')
  await arrived()
  expect(log).toContain('ended kept')
})

test('a state below another is drawn inside the screen of that one, which stays as it is', async () => {
  await navigation.go('app.events', { id: 7 })
  await navigation.go('app.events.edit', { id: 7 })
  await arrived()
  expect(page()).toBe('kept 7 inner 7')
  await navigation.go('app.events', { id: 7 })
  await arrived()
  expect(page()).toBe('kept 7')
  // Neither opening the inner state nor returning from it built the outer screen again.
  expect(log.filter((line) => line === 'built kept')).toHaveLength(1)
})

test('Back stops at the first screen since the history was cleared', async () => {
  await navigation.go('app.events', { id: 1 })
  expect(navigation.current.canGoBack).toBe(true)
  // True only says that Back was set off; the browser moves later, hence the wait before the name
  // is read.
  expect(navigation.back()).toBe(true)
  await arrived()
  expect(navigation.current.name).toBe('app.help')
  // The next screen becomes the first that Back may reach: at position 5 it notes `first` 5, so
  // Back is refused. The one after it, at 6, carries the same `first` and can go back one step.
  navigation.nextViewOptions({ disableBack: true })
  await navigation.go('app.events', { id: 1 })
  expect(navigation.back()).toBe(false)
  await navigation.go('app.help')
  expect(navigation.current.canGoBack).toBe(true)
  navigation.clearHistory()
  expect(navigation.back()).toBe(false)
})
