import type { OrganizationStatusRow } from '#contract/Implementation'
import type { OrganizationStatus } from '#contract/Menu'
import { records } from '../tables/records'
import { day } from '../tools/dates'
import { constants } from './constants'
import { largeOrganization, organizationWithoutEscrow } from './organizations'

/** From its first day on, an organisation has this status. */
export type StatusEntry = OrganizationStatusRow

export const statusEntries = records('OrganizationStatusID', (): StatusEntry[] =>
  [
    ...[1, 2, 3, 4, 5, organizationWithoutEscrow, largeOrganization].map((EmployerID) => ({
      EmployerID,
      Status: 'Active',
      StatusStart: day(-400),
    })),
    { EmployerID: 2, Status: 'Inactive', StatusStart: day(45) },
    { EmployerID: 5, Status: 'Inactive', StatusStart: day(-20) },
  ].map((entry, index) => ({ OrganizationStatusID: index + 1, ClearHistory: false, ...entry })),
)

export const addStatus = (EmployerID: number, status: OrganizationStatus) =>
  statusEntries.add({ EmployerID, ClearHistory: false, ...status })

/** Of two entries for one day the later one holds. An organisation in set-up has no status before its first day. */
export function statusOf(EmployerID: number, today = day(0)): { CurrentStatus?: OrganizationStatus; PendingStatus: StatusEntry | null } {
  const entries = statusEntries.current
    .filter((each) => each.EmployerID === EmployerID)
    .sort((one, other) => one.StatusStart.localeCompare(other.StatusStart))
  const nextDay = entries.find((each) => each.StatusStart > today)?.StatusStart
  return {
    CurrentStatus: entries.findLast((each) => each.StatusStart <= today),
    PendingStatus: entries.findLast((each) => each.StatusStart === nextDay) ?? null,
  }
}

/** The first day of an organisation's program, once it has come. */
export const openedOn = (EmployerID: number, today = day(0)) =>
  statusEntries.current
    .flatMap((each) => (each.EmployerID === EmployerID && each.Status === constants.OrganizationStatus.Active ? each.StatusStart : []))
    .sort()
    .find((start) => start <= today)

/** Whoever has been deactivated gets no payments, orders, invoices and messages any more. */
export const isInService = (EmployerID: number, date = day(0)) =>
  statusOf(EmployerID, date).CurrentStatus?.Status !== constants.OrganizationStatus.Inactive
