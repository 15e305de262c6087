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

/** An organisation's entries by their first days. Of two for one day the later one holds. */
const entriesOf = (EmployerID: number) =>
  statusEntries.current
    .filter((each) => each.EmployerID === EmployerID)
    .sort((one, other) => one.StatusStart.localeCompare(other.StatusStart))
    .filter((each, index, all) => each.StatusStart !== all[index + 1]?.StatusStart)

/** An organisation in set-up has no status before its first day. */
export function statusOf(EmployerID: number, today = day(0)): { CurrentStatus?: OrganizationStatus; PendingStatus: StatusEntry | null } {
  const entries = entriesOf(EmployerID)
  return {
    CurrentStatus: entries.findLast((each) => each.StatusStart <= today),
    PendingStatus: entries.find((each) => each.StatusStart > today) ?? null,
  }
}

export const isLive = (EmployerID: number) => statusOf(EmployerID).CurrentStatus?.Status === constants.OrganizationStatus.Active

/** With which go-live an organisation's program began, once it has: the first one, or the latest that cleared what was before. */
export function openingOf(EmployerID: number, today = day(0)) {
  const { Active } = constants.OrganizationStatus
  const goLives = entriesOf(EmployerID).filter(
    (each, index, all) => each.StatusStart <= today && each.Status === Active && all[index - 1]?.Status !== Active,
  )
  return goLives.findLast((each) => each.ClearHistory) ?? goLives[0]
}

/** The first day of an organisation's program, once it has come. */
export const openedOn = (EmployerID: number, today = day(0)) => openingOf(EmployerID, today)?.StatusStart

/** Whoever has been deactivated gets no payments, orders, invoices and messages any more. */
export const isInService = (EmployerID: number, date = day(0)) =>
  statusOf(EmployerID, date).CurrentStatus?.Status !== constants.OrganizationStatus.Inactive
