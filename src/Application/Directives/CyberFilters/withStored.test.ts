/*
 * Runs `withStored` against a stubbed `UnifyAPI`, with single rows and group rows side by side, so
 * that both of its reads take place. The stub gives the same stored rows to either read.
 */
import { expect, test, vi } from 'vitest'
import type { AudienceParams, CyberFilter } from '#contract/Audiences'
import { provideService } from '#framework/modules'
import { withStored } from './withStored'

const tick = (AudienceID: string, isSelected: boolean, more: object = {}) =>
  ({ AudienceID, Employee: { isSelected }, ...more }) as unknown as CyberFilter

test('of the ticks, those go that a colleague has taken away, and what was ticked and unticked here stays', async () => {
  // A group's row also says how many of its members are ticked.
  const group = { SelectedMembers: 0 }
  const rows = [
    tick('theirs', true),
    tick('kept', true),
    tick('unticked', true, { deleteThis: true }),
    tick('new', false),
    tick('their group', true, group),
    tick('kept group', true, group),
  ]
  // "theirs" is missing here and "their group" comes back unticked: either way the tick is gone,
  // and the row must go too.
  const stored = [tick('kept', true), tick('kept group', true, group), tick('their group', false, group)]
  const Request = vi.fn<() => Promise<unknown>>(async () => ({ success: true, payload: { data: stored, total: stored.length } }))
  provideService('UnifyAPI', { Request, ClearCachedData() {} } as never)
  provideService('UI', { masked: (work: () => unknown) => work() } as never)

  const audience: AudienceParams = { objectvalue: 'Resource', objectids: [1] }
  const sent = await withStored(rows, audience)
  expect(sent.map((row) => row.AudienceID)).toEqual(['kept', 'unticked', 'new', 'kept group'])

  // A request without a reply must reject, or the save would go on with unchecked ticks.
  Request.mockResolvedValueOnce(undefined)
  await expect(withStored(rows, audience)).rejects.toThrow('Save failed.')
})
