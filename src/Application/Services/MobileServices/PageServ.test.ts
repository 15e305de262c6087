import { expect, test, vi } from 'vitest'
import { dayjs, serverDate } from '#framework/dates'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import { createPageServ } from './PageServ'

test('a check-in by place or code shows as open for three hours', async () => {
  const ago = (hours: number, minutes = 0) => serverDate(dayjs().subtract(hours, 'hour').subtract(minutes, 'minute'))
  const get = vi.fn()
  provideService('MobileStorage', { get } as never)
  const pageServ = createPageServ()
  const shows = async (checkin: unknown) => {
    get.mockResolvedValueOnce(checkin)
    pageServ.CheckinHeaderIcon()
    await vi.waitFor(() => expect(get.mock.settledResults.at(-1)?.type).toBe('fulfilled'))
    return root.activityInProgress
  }

  for (const [checkin, open] of [
    [{ IsGeoLocated: true, IsCompleted: false, DateAdded: ago(2, 59) }, true],
    [{ IsGeoLocated: true, IsCompleted: false, DateAdded: ago(3) }, false],
    [{ IsQRCoded: true, IsCompleted: false, DateAdded: ago(0) }, true],
    [{ IsQRCoded: true, IsCompleted: true, DateAdded: ago(0) }, false],
    [{ IsManualActivity: true, IsCompleted: false, DateAdded: ago(0) }, false],
    [null, false],
    ['null', false],
  ] as const) {
    expect(await shows(checkin), JSON.stringify(checkin)).toBe(open)
  }
})
