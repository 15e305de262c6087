/*
 * Checks how a sent report is recognised in lists of activities, and when the doubt about it ends.
 * Both tests go through the steps of `doubtsOfReports`: call it before the list loads, pass it the
 * list, then call the result once the member has seen that. What was listed outlives a test, so
 * the second one uses IDs of its own; an ID listed before would end no doubt.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import type { HistoryActivity } from '#contract/Timeline'
import { createDraft } from '#app/Services/UIKit/draft'
import { useUnderWay } from '#app/Services/UIKit/underWay'
import { root } from '#framework/root'
import { doubtsOfReports, hasSeen, reportOf } from './reportOf'

const ActivityTypes = ['Meditation', 'Steps', 'Gym Visit'].map((Type, index) => ({ Type, ActivityTypeID: index + 1 }))
const [minutes, visits] = [5, 1]
const onRecord = (EmployeeActivityID: number, ActivityTypeName: string, Title: string) =>
  ({ EmployeeActivityID, ActivityTypeName, Title, ActivityDate: '2026-03-01 07:30:00' }) as HistoryActivity
const row = (BaseUnitID: number, Value?: number, Title?: string) => ({ BaseUnitID, Value, Title })

test('a report that came on record after it was sent is known by its day, amounts and place', () => {
  // Minutes have a dimension, so their amount must appear in the title. Visits have none and are
  // matched by place, if one is given.
  root.RootData = { ActivityTypes, BaseUnits: { [minutes]: { Dimension: 'Time' }, [visits]: { Dimension: null } } } as never
  const before = onRecord(1, 'Meditation', 'Meditation, 20 minutes')
  doubtsOfReports()([before])()
  // Without this step the first list could bear the same millisecond as `sentAt`, and its activity
  // would count as new.
  vi.setSystemTime(Date.now() + 1000)
  const sentAt = Date.now()
  doubtsOfReports()([before, onRecord(2, 'Steps', 'Steps, 1,330 minutes'), onRecord(3, 'Gym Visit', 'Harbor Pool')])()

  const isSeen = (type: string, rows: ReturnType<typeof row>[], day = '2026-03-01') => hasSeen(type, day, rows, sentAt)
  expect(isSeen('Meditation', [row(minutes, 20)])).toBe(false)
  // "1,330" is read as one number, so neither 330 nor 1 matches a part of it.
  expect([1330, 330, 1].map((amount) => isSeen('Steps', [row(minutes, amount)]))).toEqual([true, false, false])
  expect(isSeen('Steps', [row(minutes, 1330)], '2026-03-02')).toBe(false)
  expect(['Harbor Pool', 'My garage', undefined].map((place) => isSeen('Gym Visit', [row(visits, 1, place)]))).toEqual([true, false, true])
})

test('a report without a reply is in doubt until its member sees a new activity of its type', () => {
  root.RootData = { ActivityTypes } as never
  // Begins a report in a mounted component and gives its draft's key. The same key as before means
  // that the earlier report is still in doubt.
  const send = () => {
    const draft = createDraft()
    const setup = () => {
      useUnderWay(reportOf(1), draft).begin()()
      return () => null
    }
    createApp({ setup }).mount(document.createElement('div'))
    return draft.key
  }
  const before = onRecord(11, 'Meditation', 'Meditation, 20 minutes')
  doubtsOfReports()([before])()
  const key = send()
  // The dashboard shows the latest alone, which a report for last week isn't.
  doubtsOfReports()([before])()
  expect(send()).toBe(key)
  // Activity 12 is new, but a loaded list alone ends no doubt: the key changes only after `see()`.
  const see = doubtsOfReports()([before, onRecord(12, 'Meditation', 'Meditation, 20 minutes')])
  expect(send()).toBe(key)
  see()
  expect(send()).not.toBe(key)
})
