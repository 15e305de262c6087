import { deleteRecord, isRefused } from '#app/Services/UIKit/deleteRecord'
import { service } from '#framework/modules'

export interface Deletion {
  /** The device that reported the activity may report it again. */
  purge?: boolean
  /** By our staff. */
  admin?: boolean
  /** The activity has payment records. */
  donotpayout?: boolean
}

export async function confirmDeletion({ purge, donotpayout }: Deletion) {
  const question = purge
    ? 'Are you sure you want to purge this activity? It will be importable again via the source app if available.'
    : 'Are you sure you want to delete this activity?'
  if (!(await service('UI').Confirm(question, 'Delete Activity'))) return false
  return !donotpayout || service('UI').Confirm(paidQuestion, 'Delete DoNotPayout Activity')
}

const paidQuestion =
  "Are you ABSOLUTELY sure you want to delete this activity? This activity has payment records. Deleting it will remove ALL records of the employee's activity!"

/** Gives whether the activity is gone; what keeps it is told. */
export function deleteOnServer(empActivityID: number, { purge, admin }: Deletion) {
  const endpoint = purge ? 'Timeline\\PurgeEmpActivity' : admin ? 'Timeline\\DeleteEmpActivityAdmin' : 'Timeline\\DeleteEmpActivity'
  const isGone = () => isRefused('Timeline\\GetEmpActivityHistoryDetails', { empActivityID })
  return deleteRecord(endpoint, { empActivityID }, { changes: ['activitiesChanged'], isGone })
}
