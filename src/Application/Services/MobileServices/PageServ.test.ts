/*
 * Feeds stored check-ins from a mocked MobileStorage through a real GeoTracker and PageServ, and
 * reads from root.activityInProgress whether the icon would show.
 */
import type { Dayjs } from 'dayjs'
import { expect, test, vi } from 'vitest'
import { createGeoTracker } from '#app/Services/Geo/GeoTracker'
import { dayjs, serverDate } from '#framework/dates'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import { createPageServ } from './PageServ'

test('a check-in by place or code shows as open for three hours, wherever the server is', async () => {
  const ago = (hours: number, minutes = 0) => dayjs().subtract(hours, 'hour').subtract(minutes, 'minute')
  const getMulti = vi.fn()
  provideService('MobileStorage', { getMulti } as never)
  provideService('GeoTracker', createGeoTracker())
  const pageServ = createPageServ()
  const shows = async (checkin: unknown, began: Dayjs) => {
    getMulti.mockResolvedValueOnce({ CheckinActivity: checkin, CheckinStarttime: String(began.valueOf()) })
    pageServ.CheckinHeaderIcon()
    // CheckinHeaderIcon returns nothing to await, so the test polls until the storage's answer has
    // settled, then yields one more turn before it reads the flag.
    await vi.waitFor(() => expect(getMulti.mock.settledResults.at(-1)?.type).toBe('fulfilled'))
    await Promise.resolve()
    return root.activityInProgress
  }

  // Two hours 59 minutes still counts as open and three hours does not. The QR row stays open
  // although its DateAdded is made from a moment thirteen hours back, because its start time is
  // now.
  for (const [checkin, began, open] of [
    [{ IsGeoLocated: true, IsCompleted: false }, ago(2, 59), true],
    [{ IsGeoLocated: true, IsCompleted: false }, ago(3), false],
    [{ IsQRCoded: true, IsCompleted: false, DateAdded: serverDate(ago(13)) }, ago(0), true],
    [{ IsQRCoded: true, IsCompleted: true }, ago(0), false],
    [{ IsManualActivity: true, IsCompleted: false }, ago(0), false],
    [null, ago(0), false],
    ['null', ago(0), false],
  ] as const) {
    expect(await shows(checkin, began), JSON.stringify(checkin)).toBe(open)
  }
})
