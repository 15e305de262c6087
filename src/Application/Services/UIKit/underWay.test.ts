/*
 * Plays sendings that outlive their form, with small mounted apps in place of screens. `openForm`
 * links a draft, a field and `useUnderWay`; `send` begins a sending, and its `end` settles it
 * later, even after `leave`. Forms of the same name meet through module-wide sets and a key in
 * session storage, which are emptied before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { beginContext } from '../MobileUnifyAPI/context'
import { createDraft } from './draft'
import { useUnderWay } from './underWay'

/** A form with one field, whose sending the test ends: with "done", "refused" or "lost". */
function openForm(name = 'report') {
  const draft = createDraft()
  const form = { field: '', send, leave: () => app.unmount(), underWay: undefined as unknown as ReturnType<typeof useUnderWay<string>> }
  const app = createApp({
    setup() {
      form.underWay = useUnderWay<string>(name, draft)
      form.underWay.takeOver((unsent) => !form.field && !!(form.field = unsent))
      return () => null
    },
  })
  app.mount(document.createElement('div'))
  return form

  function send(field = form.field) {
    form.field = field
    const ends = form.underWay.begin()
    // Read only after `begin`, which may have renewed the draft with a key still in doubt.
    const { key } = draft
    // Renewing the draft is what tells `underWay` that the key is done with; the other two
    // outcomes keep it. The tick lets the watcher in `takeOver` make its offer.
    const end = (outcome: 'done' | 'refused' | 'lost') => {
      if (outcome === 'done') draft.renew()
      ends(outcome === 'done' ? undefined : field)
      return nextTick()
    }
    return { key, end }
  }
}

beforeEach(() => {
  sessionStorage.clear()
  beginContext()
})

test('what fails after its form was left waits for one that has room, and goes there under its own key', async () => {
  const first = openForm()
  const report = first.send('first')
  first.leave()

  const second = openForm()
  expect([second.underWay.isEarlier, openForm('other').underWay.isOn]).toEqual([true, false])
  second.field = 'second'
  await report.end('lost')
  // The kept key is still that of `first`, but an unsent entry holds it, so this sending gets its
  // own.
  const next = second.send()
  expect([second.field, next.key === report.key]).toEqual(['second', false])
  second.leave()
  await next.end('refused')

  const third = openForm()
  expect([third.field, openForm('other').field, third.send().key]).toEqual(['first', '', report.key])
  expect(openForm().field).toBe('second')
})

test('whoever enters again what is in doubt sends it under the same key, for a few minutes and until it is done', async () => {
  const { key, end } = openForm().send('report')
  const fewMinutes = 6 * 60_000
  // An upload may take as long, and nobody is in doubt before its end.
  vi.setSystemTime(Date.now() + fewMinutes)
  // The end writes the key with a new time, so the five minutes start here and not at the sending.
  await end('lost')
  // As after a restart of the app, which keeps only what is stored.
  beginContext()
  const form = openForm()
  const again = form.send('report')
  expect([again.key, form.underWay.isRepeat]).toEqual([key, true])
  await again.end('done')
  const another = form.send('report')
  expect([another.key === key, form.underWay.isRepeat]).toEqual([false, false])

  beginContext()
  vi.setSystemTime(Date.now() + fewMinutes)
  // `another` never ended: its key dates from its beginning, six minutes ago, and is no longer
  // read.
  expect(openForm().send('report').key).not.toBe(another.key)
  vi.useRealTimers()
})

test('nothing of one member shows to the next', async () => {
  const form = openForm()
  // One fails before the change of member and is cleared with it; the other ends afterwards and
  // must not be added.
  const [early, late] = [form.send('early'), form.send('late')]
  form.leave()
  await early.end('refused')
  beginContext()
  await late.end('refused')
  expect([openForm().field, openForm().underWay.isOn]).toEqual(['', false])
})
