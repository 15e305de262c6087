/*
 * Runs a fresh `createUI()` against a real document for each test and checks its masks, alerts and
 * questions. Masks are read back from the page, boxes from the shared `messageBoxes` list, which
 * is filled only where `Environment.purpose` is not "mobile". Events such as `viewEnter` and
 * `appResumed`, and `beginContext()`, stand for what happens around the UI. `beforeEach` doesn't
 * empty `messageBoxes`, so a test that looks at index 0 relies on the earlier ones having closed
 * their boxes.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { broadcast } from '#framework/events'
import { provideService } from '#framework/modules'
import { onceUncovered } from '#platform/masks'
import { messageBoxes } from './message-boxes'
import { loadingSayings } from './sayings'
import { createUI, type UI } from './UI'

let ui: UI
let inBackground = false
const pageMask = () => document.querySelector<HTMLDialogElement>('dialog.mask')
const message = () => pageMask()?.querySelector('.loaddotsmsg')?.textContent

beforeEach(() => {
  document.body.innerHTML = '<section id="tabRewards"></section>'
  inBackground = false
  // The stub reads the variable at each call, so a test can send the app to the background and
  // bring it back after `createUI()` has run.
  provideService('PageServ', { getDeviceIsInBackground: () => inBackground } as never)
  ui = createUI()
})

// Without a percentage, `ShowMask` writes into the mask that is there already, so no `dialog.mask`
// appears. `HideMask` brings the holders from 1 to 0, which takes the start mask away and only
// then lets the waiting focus through.
test('the mask that the page came with goes on until the first work has ended, and the focus waits for that', () => {
  document.body.innerHTML = '<div id="startmask"><p class="loaddotsmsg">Jumping rope...</p></div><input>'
  const field = document.querySelector('input')!
  onceUncovered(() => field.focus())
  ui.ShowMask('Loading...')
  expect([document.getElementById('startmask')!.textContent, pageMask()]).toEqual(['Loading...', null])
  expect(document.activeElement).not.toBe(field)
  ui.HideMask()
  expect([document.getElementById('startmask'), pageMask()]).toEqual([null, null])
  expect(document.activeElement).toBe(field)
})

// The percentage makes the difference to the test above: the start mask is replaced by a dialog.
// The exchange must not count as uncovering the page, or the field would take the focus under the
// new mask.
test('a mask with a percentage takes the place of the one that the page came with, and the focus goes on waiting', () => {
  document.body.innerHTML = '<div id="startmask"><p class="loaddotsmsg">Jumping rope...</p></div><input>'
  const field = document.querySelector('input')!
  onceUncovered(() => field.focus())
  ui.ShowMask('Uploading...', undefined, 50)
  expect([document.getElementById('startmask'), message()]).toEqual([null, 'Uploading...'])
  expect(document.activeElement).not.toBe(field)
  ui.HideMask()
})

// The first `HideMask` has no holder to release, and the count stays at 0. Were it to fall to -1,
// the two `ShowMask` calls would bring it to 1 only, and the next `HideMask` would lift the mask
// while one holder remains.
test('the page stays masked until the last holder has gone, and never owes a mask', () => {
  document.body.innerHTML = '<div id="startmask"></div>'
  ui.HideMask()
  expect(document.getElementById('startmask')).toBeNull()
  ui.ShowMask()
  ui.ShowMask('Saving...')
  ui.HideMask()
  expect(message()).toBe('Saving...')
  ui.HideMask()
  expect(pageMask()).toBeNull()
})

test('a saying stays, another message gives way to one', () => {
  // 0.999 picks the last saying, so a new choice can be told from "Jumping rope...", which has to
  // be in `loadingSayings` for this test to hold.
  vi.spyOn(Math, 'random').mockReturnValue(0.999)
  ui.ShowMask('Jumping rope...')
  ui.ShowMask()
  expect(message()).toBe('Jumping rope...')
  ui.ShowMask('Reporting your activity...')
  ui.ShowMask()
  expect(message()).toBe(loadingSayings.at(-1))
})

// An element's mask lives outside the count of holders, so a `HideMask()` for the page leaves it
// `inert`. Releasing it must restore the exact markup, with no attribute or child left over. A
// selector that matches nothing gives an empty list and masks nothing.
test('a mask over an element counts nothing and takes its input away', () => {
  const element = document.getElementById('tabRewards')!
  ui.ShowMask('', '#tabRewards')
  ui.HideMask()
  expect(element.hasAttribute('inert')).toBe(true)
  ui.HideMask('#tabRewards')
  expect(element.outerHTML).toBe('<section id="tabRewards"></section>')
  expect(() => ui.ShowMask('', '#missing')).not.toThrow()
})

test('work keeps its mask, whoever else releases one, until it ends or its screen is left', async () => {
  // `masked` calls its work synchronously, so `end` already resolves the newest promise when
  // `masked` returns.
  let end = () => {}
  const work = () => new Promise<void>((resolve) => (end = resolve))
  const first = ui.masked(work)
  // The count of holders is 0 here, but the work's own symbol is still in `working`, and that
  // keeps the page masked.
  ui.HideMask()
  expect(pageMask()).not.toBeNull()
  end()
  await first
  expect(pageMask()).toBeNull()

  // Leaving the screen clears `working` and lifts the mask while the work still runs. The
  // `ShowMask` that follows belongs to somebody else: when the work ends, its symbol is no longer
  // found, so it must not unmask the page a second time.
  const second = ui.masked(work)
  broadcast('viewEnter', 'app.dashboard')
  expect(pageMask()).toBeNull()
  ui.ShowMask()
  end()
  await second
  expect(pageMask()).not.toBeNull()
})

// The mask is released in a `finally`, so the error still reaches the caller unchanged.
test('work that fails leaves no mask behind', async () => {
  await expect(ui.masked(() => Promise.reject(new Error('no')))).rejects.toThrow('no')
  expect(pageMask()).toBeNull()
})

// The count of callbacks goes 1, 1, 3: the empty message calls back at once, the open box not yet,
// and closing the one shared box calls back for both alerts that said "Seen". `waitFor` is needed
// because the callbacks hang on a promise and run after `close` has returned.
test('an alert calls back once it is closed, or at once when it says nothing', async () => {
  const closed = vi.fn()
  ui.ShowAlert('', undefined, closed)
  expect(closed).toHaveBeenCalledTimes(1)
  ui.ShowAlert('Seen', undefined, closed)
  expect(messageBoxes[0]).toMatchObject({ title: 'Attention', messages: ['Seen'], yes: 'OK' })
  expect(closed).toHaveBeenCalledTimes(1)
  // Several calls that fail together say it once.
  ui.ShowAlert('Seen', undefined, closed)
  expect(messageBoxes).toHaveLength(1)
  messageBoxes[0]!.close(false)
  await vi.waitFor(() => expect(closed).toHaveBeenCalledTimes(3))
})

test('an alert of the background shows at the return, once, and to nobody else', async () => {
  const closed = vi.fn()
  const resume = () => {
    // This has to come before the broadcast: an alert that is told while the app still counts as
    // in the background goes back into the queue.
    inBackground = false
    broadcast('appResumed')
    return messageBoxes.map(({ messages }) => messages.join())
  }
  inBackground = true
  ui.ShowAlert('Not saved', undefined, closed)
  expect(messageBoxes).toHaveLength(0)
  expect(resume()).toEqual(['Not saved'])
  expect(closed).not.toHaveBeenCalled()
  messageBoxes[0]!.close(true)
  await vi.waitFor(() => expect(closed).toHaveBeenCalledTimes(1))
  expect(resume()).toEqual([])

  inBackground = true
  ui.ShowAlert('Not saved', undefined, closed)
  // A new context empties the queue without showing it, yet runs the callback, so the count is 2
  // although no second box was ever closed.
  beginContext()
  expect(resume()).toEqual([])
  expect(closed).toHaveBeenCalledTimes(2)
})

// The answer has three values. `undefined` is no decline: `Confirm` compares with `false`
// strictly, so a box closed without an answer runs neither action.
test.each([
  [true, 'confirmed'],
  [false, 'declined'],
  [undefined, ''],
])('a question answered %s runs its own action before it settles, and a closed one none', async (yes, expected) => {
  let ran = ''
  const answer = ui.Confirm(
    'Sure?',
    'Delete',
    () => (ran += 'confirmed'),
    () => (ran += 'declined'),
  )
  messageBoxes[0]!.close(yes)
  expect(await answer).toBe(yes)
  expect(ran).toBe(expected)
})

// `beginContext` closes questions but leaves messages. The question is taken from the list
// beforehand, so that closing it once more can show that a late answer removes no other box. The
// message stays open at the end, and a test added below would find it at index 0.
test('a question ends unanswered with its member, and a message stays', async () => {
  const answer = ui.Confirm('Delete it?')
  ui.ShowAlert('Somebody has signed in.')
  const [question] = messageBoxes
  beginContext()
  expect(await answer).toBeUndefined()
  question!.close(true)
  expect(messageBoxes.map(({ messages }) => messages)).toEqual([['Somebody has signed in.']])
})
