/*
 * Drives the help endpoints as staff, member and admin against state that is reset before each
 * test. The first test follows one content through saving, placing, limiting, placing again and
 * removal, and after each stage asks whether a limited audience still holds. The others check that
 * staff notes stay out of a member's search and that a preview fills in permitted variables for
 * the person acted as.
 */
import { beforeEach, expect, test } from 'vitest'
import type { CyberFilter } from '#contract/Audiences'
import type { HelpContentRecord, HelpPlacement } from '#contract/Help'
import { groupKey } from '../data/audiences'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'

beforeEach(resetAll)

test('limited help stays limited on a later placement and in the search', async () => {
  // The cast lets a test send a few fields: without HelpContentID the save creates a content, with
  // it the same content is edited.
  const save = (record: Partial<HelpContentRecord>) => ask('staff', 'Workstation\\SaveHelpContent', { record: record as HelpContentRecord })
  const { HelpContentID } = (await save({ Question: 'Where?', Answer: 'Here.', SearchTags: ['locker'] })).payload!
  const place = (HelpPanelID: string, Rank: number | null) =>
    ask('staff', 'CRUD\\HelpPlacements', { action: 'create', body: { HelpContentID, HelpPanelID, Rank } as HelpPlacement })
  await place('faq-help', 1)
  // The limit is saved while one placement exists, so the next placement can get it only by
  // copying.
  await save({ HelpContentID, CyberFilters: [{ AudienceID: groupKey(1, 'Retail') } as CyberFilter] })
  await place('a-new-panel', null)

  // Probes, in order, whether the content comes first on the old panel, how many contents the new
  // panel shows, and how many the search finds.
  const found = async (who: string) => [
    (await ask(who, 'Help\\ShowHelp', { panelIDs: 'faq-help' })).payload![0]!.HelpContentID === HelpContentID,
    (await ask(who, 'Help\\ShowHelp', { panelIDs: 'a-new-panel' })).payload!.length,
    (await ask(who, 'Help\\SearchHelp', { searchText: 'locker' })).payload!.length,
  ]
  expect(await found('member')).toEqual([true, 1, 1])
  expect(await found('admin')).toEqual([false, 0, 0])

  const placements = (await ask('staff', 'Workstation\\GetHelpContent', { id: HelpContentID })).payload!.HelpPlacements!
  // With every placement gone there is no sibling to copy from, so the audience must come from the
  // placement removed last.
  for (const body of placements) await ask('staff', 'CRUD\\HelpPlacements', { action: 'delete', body })
  await place('faq-help', 1)
  expect((await found('admin'))[0]).toBe(false)
})

test('members who search find no notes for staff', async () => {
  const found = async (who: string) => (await ask(who, 'Help\\SearchHelp', { searchText: 'who sees the contracts' })).payload!.length
  expect([await found('member'), await found('staff')]).toEqual([0, 1])
})

test('a preview fills the permitted variables alone, for whom one acts as', async () => {
  // The first name is permitted; the token and the inherited property name are not, and both must
  // come out as empty text.
  const texts = { Question: '[[Individual.FirstName]]', Answer: '[[Individual.DeviceUserToken]][[constructor.name]]', Presentation: '' }
  expect((await ask(callOf('staff', 'member'), 'Workstation\\PreviewHelpContent', texts)).payload).toMatchObject({
    question: 'Maya',
    answer: '',
  })
})
