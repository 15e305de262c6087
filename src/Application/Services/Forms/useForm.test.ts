/*
 * Runs `useForm` and `createFeatureSets` against a faked server, and `createBase` by itself. Each
 * request takes the next item of `replies`, so a test lists them in the order in which its
 * requests go out, a read ahead of its write, and then looks through `sent` at what the calls
 * carried. Together the tests pin down what a save sends, what it leaves in the form, and what is
 * said after a refusal, a lost reply or a colleague's change.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { createFeatureSets } from '#app/Services/FeatureSets/FeatureSets'
import type { FeatureSet } from '#contract/Menu'
import { provideService } from '#framework/modules'
import { createBase } from './base'
import { readStep, saveStep } from './steps'
import { useForm, type FormOptions } from './useForm'

interface Thing {
  Name: string
  Note?: string | null
  Image?: string
  Rules?: { RuleID: number; Amount: number }[]
}

const yes = (payload?: object) => ({ success: true, payload })
const no = { success: false, message: 'Not yours.' }
/** The replies to come; nothing stands for a lost one. */
let replies: (object | undefined)[]
/**
 * An empty queue gives undefined as well, so a request too many looks like a lost reply.
 */
const Request = vi.fn<(endpoint: string, params: Record<string, unknown>) => Promise<unknown>>(async () => replies.shift())
/**
 * Holds one value for each request, and undefined where a request lacks that parameter, as reads
 * and uploads do.
 */
const sent = (name: string) => Request.mock.calls.map(([, params]) => params[name])

function formOf(record?: Thing, options: Partial<FormOptions<Thing>> = {}) {
  const form = useForm<Thing>({
    read: false,
    // Gives nothing back, since `void` drops the payload. Tests that need the stored record bring
    // their own `save` or `recordIn`.
    save: async (thing, { draft }) => void (await saveStep('MenuBadges', { thing }, { draft })),
    ...options,
  })
  form.open(record)
  return form
}

beforeEach(() => {
  // Empties the calls and keeps the implementation. `replies` isn't reset, so a test that makes
  // requests has to set it first.
  Request.mockClear()
  provideService('UnifyAPI', { Request, ClearCachedData() {} } as never)
  provideService('UI', { masked: (work: () => unknown) => work() } as never)
})

test('edits a copy, and sends what was only touched as it came', async () => {
  const original = { Name: 'Old', Note: null, Rules: [{ RuleID: 1, Amount: 5 }] }
  const form = formOf(original, { needsChange: true })
  // null and "" are the same to `isSame`, so this is no change, and the request further down
  // carries null again.
  form.record!.Note = ''
  expect([form.hasChanges, await form.save()]).toEqual([false, false])

  form.record!.Rules![0]!.Amount = 0
  replies = [yes()]
  // The second call comes while the first is under way. It gives false and makes no request, so
  // one reply is enough.
  expect(await Promise.all([form.save(), form.save()])).toEqual([true, false])
  expect(sent('thing')).toEqual([{ Name: 'Old', Note: null, Rules: [{ RuleID: 1, Amount: 0 }] }])
  expect([original.Rules[0]!.Amount, form.hasChanges]).toEqual([5, false])
})

test("a record that didn't load is never saved, an incomplete one only by force", async () => {
  replies = [yes()]
  const incomplete = formOf({ Name: '' }, { isComplete: () => false })
  // Force gets past `isComplete` but not past a missing record, so the single reply belongs to the
  // third save.
  expect([await formOf().save({ force: true }), await incomplete.save(), await incomplete.save({ force: true })]).toEqual([
    false,
    false,
    true,
  ])
})

test('a newer state changes all but what was typed, also within a list, whose entries stay the same objects', () => {
  const rules = (...amounts: number[]) => amounts.map((Amount, index) => ({ RuleID: index + 1, Amount }))
  const form = formOf({ Name: 'Old', Note: 'Old', Image: 'gone', Rules: rules(1, 2) })
  const first = form.record!.Rules![0]!
  form.record!.Name = 'Mine'
  first.Amount = 10
  // Arrives as rules 3, 2, 1 with amounts 30, 20, 1. My 10 stays in rule 1, which moves to the
  // end, and `Image` goes because the newer state lacks it.
  form.receive({ Name: 'Theirs', Note: 'Theirs', Rules: rules(1, 20, 30).toReversed() })
  expect(form.record).toEqual({ Name: 'Mine', Note: 'Theirs', Rules: rules(10, 20, 30).toReversed() })
  expect(form.record!.Rules![2]).toBe(first)
  // Goes back to what was received last, not to what was opened.
  form.revert()
  expect(form.record).toEqual({ Name: 'Theirs', Note: 'Theirs', Rules: rules(1, 20, 30).toReversed() })
})

test('what a save has stored is no edit of the next one, also where it shows elsewhere first', async () => {
  const stored = shallowRef<Thing>({ Name: 'Old' })
  const form = useForm<Thing>({
    source: () => stored.value,
    read: false,
    async save(thing) {
      stored.value = { ...thing, Name: `${thing.Name}, numbered by the server` }
      // Lets watchers of `stored` run before the save has given its result, so that the new name
      // can reach the form through `source` first.
      await nextTick()
      return stored.value
    },
  })
  form.record!.Name = 'New'
  await form.save()
  expect([form.record!.Name, form.hasChanges]).toEqual(['New, numbered by the server', false])
  stored.value = { Name: 'Theirs' }
  await nextTick()
  expect(form.record!.Name).toBe('Theirs')
})

test('after a lost reply it finds out, can take the change back, and sends under the same key until it starts anew', async () => {
  const reload = vi.fn()
  const form = formOf({ Name: 'Old' }, { needsChange: true, reload })
  replies = [undefined, no, yes()]
  form.record!.Name = 'New'
  await form.save()
  // This is the name that was opened, but the lost save may have stored `New`, so it must be sent
  // although `needsChange` is set.
  form.record!.Name = 'Old'
  await form.save()
  expect([form.messagebad, reload.mock.calls.length]).toEqual(['Not yours.', 1])
  form.open({ Name: 'Another' })
  await form.save({ force: true })
  const [first, second, third] = sent('draftKey')
  expect([second === first, third === first]).toEqual([true, false])
})

test('a new record that was made after all is changed by the next save, with what was typed since', async () => {
  const form = formOf({ Name: '' }, { recordIn: (payload) => payload as Thing })
  const made = { ThingID: 5, Name: 'Yoge', Note: 'By the server' }
  // The server refuses the second try but tells what it made of the first, which `saveStep` passes
  // on as `made` in its `NotSaved`.
  replies = [undefined, { ...no, AlreadyDone: true, payload: made }, yes()]
  form.record!.Name = 'Yoge'
  await form.save()
  form.record!.Name = 'Yoga'
  expect([await form.save(), form.messagebad]).toEqual([false, expect.stringContaining('Saving again changes that record')])
  expect(await form.save()).toBe(true)
  expect(sent('thing').at(-1)).toEqual({ ...made, Name: 'Yoga' })
})

test('a save lays only the edits over what is stored now, and sends nothing where that is unknown', async () => {
  // Ids below 4 get amount 1, while 4 and a new rule get 9. So the new rule reads like the stored
  // 4 and not like 3.
  const rules = (...ids: (number | undefined)[]) => ids.map((RuleID) => ({ RuleID: RuleID!, Amount: RuleID && RuleID < 4 ? 1 : 9 }))
  const form = formOf(
    { Name: 'Old', Note: 'Old', Rules: rules(1, 2) },
    { read: () => readStep('Menu', { key: 'kestrova' }) as Promise<unknown> as Promise<Thing> },
  )
  const theirs = { Name: 'Old', Note: 'Theirs', Rules: rules(2, 3) }
  Object.assign(form.record!, { Name: 'Mine', Rules: rules(1, 2, undefined) })

  // Each save reads before it writes. This read is refused, hence a single request without a
  // `thing`.
  replies = [no]
  expect([await form.save(), form.messagebad, form.record!.Name, sent('thing')]).toEqual([false, 'Not yours.', 'Mine', [undefined]])

  // The second save goes through without a reply. What is taken back after that is a change, and the new rule is the same.
  const landed = { Name: 'Mine', Note: 'Theirs', Rules: rules(2, 3, 4) }
  replies = [yes(theirs), undefined, yes(landed), yes()]
  await form.save()
  Object.assign(form.record!, { Name: 'Old' })
  form.record!.Rules![2]!.Amount = 5
  await form.save()
  // In the first write rule 1 is gone, as they removed it, and the new rule stands behind 2, its
  // neighbour in mine. In the second, `Old` counts as a change from the stored `Mine`, and the new
  // rule goes out once, as 4 with amount 5.
  expect(sent('thing').filter(Boolean)).toEqual([
    { ...theirs, Name: 'Mine', Rules: rules(2, undefined, 3) },
    { ...theirs, Rules: [...rules(2, 3), { RuleID: 4, Amount: 5 }] },
  ])
  expect([form.record, form.hasChanges]).toEqual([sent('thing').at(-1), false])
})

test('who has typed in an entry that a colleague removes reads these words again, and hears nothing of what stays or they removed too', () => {
  const ShowAlert = vi.fn()
  provideService('UI', { ShowAlert } as never)
  const pages = (...titles: string[]) => ({ Pages: titles.map((Title, index) => ({ PageID: index + 1, Title })) })
  const base = createBase<ReturnType<typeof pages>>()
  base.open(pages('One', 'Two', 'Three', '2026-01-02 10:00:00', 'Five'))
  // Page 1 is still there and keeps `Mine`. The others are gone from the received state, but
  // `Three` was not typed, so the second and fourth titles are left to report.
  const edited = pages('Mine', '<b>Gone</b>', 'Three', '2026-01-05 10:00:00', 'Typed and removed')
  Object.assign(edited.Pages.at(-1)!, { IsDeleted: true })
  expect(base.receive(pages('Theirs'), edited)).toEqual(pages('Mine'))
  expect(ShowAlert.mock.calls).toEqual([[expect.stringMatching(/could not be kept: “Gone”, “Jan 5, 2026 10:00 am”$/)]])
})

test('the reply to one record never lands in the next', async () => {
  // Opens another record in the middle of the save and then gives back the first one, as a late
  // reply would.
  const form = formOf({ Name: 'First' }, { save: async (thing) => (form.open({ Name: 'Second' }), thing) })
  expect([await form.save(), form.record, form.messagegood]).toEqual([false, { Name: 'Second' }, ''])
})

test('a file is uploaded once, ahead of the record, and stays chosen until then', async () => {
  const manager = { newFile: null as File | null }
  const form = formOf({ Name: 'Old' }, { files: [{ manager, upload: { kind: 'Organization', into: 'Image' } }] })
  manager.newFile = new File(['picture'], 'logo.png')
  // The first save ends with its refused upload. The second uploads and is refused the record, and
  // the third has the address already and sends the record alone, which makes four requests.
  replies = [no, yes({ address: '/logo.png' }), no, yes()]
  expect([await form.save(), !!manager.newFile, await form.save(), await form.save()]).toEqual([false, true, false, true])
  expect(sent('thing')).toEqual([undefined, undefined, { Name: 'Old', Image: '/logo.png' }, { Name: 'Old', Image: '/logo.png' }])
})

test('a refused second step says what is saved, and there is no green notice', async () => {
  const form = formOf(
    { Name: 'Old' },
    {
      async save() {
        await saveStep('MenuBadges', {})
        // The first step is stored by the time this one is refused, so the message has to say
        // both.
        await saveStep('MenuBadges', {}, { savedSoFar: 'The names are saved.' })
      },
    },
  )
  replies = [yes(), no]
  await form.save()
  expect([form.messagegood, form.messagebad]).toEqual(['', 'The names are saved. Not yours.'])
})

test('user groups are saved over what others have saved meanwhile, and not at all where that is unknown', async () => {
  const group = (FeatureSetID: number, more: Partial<FeatureSet> = {}) => ({ FeatureSetID, Name: 'Group', Slug: 'old', ...more })
  // Group 1 is missing from the edited groups, which counts as untouched and not as removed: it
  // goes out with their slug.
  const save = () => createFeatureSets().save([group(2, { Slug: 'mine' })], [group(1), group(2)])
  replies = [undefined, yes({ FeatureSets: [group(1, { Slug: 'theirs' }), group(2, { AllowSurveys: true }), group(3)] }), yes({})]
  await expect(save()).rejects.toThrow('Save failed.')
  await save()
  expect(sent('featuresets').filter(Boolean)).toEqual([
    [group(1, { Slug: 'theirs' }), group(2, { Slug: 'mine', AllowSurveys: true }), group(3)],
  ])
})

test('a plan that a colleague has removed or replaced stays so, whatever was changed in it', async () => {
  const group = (PlanID: number | null, sentPlanID?: number | string) =>
    ({ FeatureSetID: 1, PlanID, ...(sentPlanID && { Plan: { PlanID: sentPlanID } }) }) as unknown as FeatureSet
  const cases = [
    [group(null), group(5, 5)],
    [group(6), group(5, 5)],
    [group(5), group(5, 5)],
    [group(5), group(null, 'p1')],
  ] as const
  for (const [stored, edited] of cases) {
    replies = [yes({ FeatureSets: [stored] }), yes({})]
    await createFeatureSets().save([edited], [group(5)])
  }
  expect(sent('featuresets').filter(Boolean)).toEqual([[group(null)], [group(6)], [group(5, 5)], [group(null, 'p1')]])
})
