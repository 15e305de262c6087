/*
 * Takes a request to deactivate the company on a chosen day. The day is checked against the
 * earliest one given to the picker and then sent; after a success the root data is loaded again
 * through the menu service. Two messages on the screen carry the result.
 */
import { reactive } from 'vue'
import { renewContextAtReturn } from '#app/Services/Menu/renewContextAtReturn'
import { menuKey } from '#app/Services/Portal/context'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { deactivationNoticeDays, tooEarlyToDeactivate } from '#contract/CompanySettings'
import { dayjs, formatDate, serverDay } from '#framework/dates'
import { service } from '#framework/modules'

export default function CompanyDeactivateCtrl() {
  const reloadRootData = () => service('Menu').get(menuKey(), { aside: true })
  const screen = reactive({
    deactivationDate: null as string | null,
    messagegood: '',
    messagebad: '',
    // A getter, so the notice period counts from the moment of reading, not from when the screen
    // opened.
    get datePickerFormat() {
      return { min: serverDay(dayjs().add(deactivationNoticeDays, 'day')), pattern: 'MMM D, YYYY' }
    },
    onDeactivate,
  })
  renewContextAtReturn()
  return screen

  async function onDeactivate(): Promise<void> {
    const { deactivationDate } = screen
    // The days are compared as text, which needs both in the same year-first form. The earliest
    // day itself passes; an empty choice does not.
    const isInTime = !!deactivationDate && deactivationDate >= screen.datePickerFormat.min
    Object.assign(screen, { messagegood: '', messagebad: isInTime ? '' : tooEarlyToDeactivate })
    if (!isInTime) return
    const reply = await maskedCall('CompanySettings\\Deactivate\\RequestDeactivation', { deactivationDate }, { findOut: reloadRootData })
    if (!reply?.success) return
    screen.messagegood = `We have your request to deactivate on ${formatDate(deactivationDate)}.`
    await reloadRootData()
  }
}
