/*
 * Lets staff read and set which account manager looks after a customer. `supportOf` is given a way
 * to tell the customer from a call, and returns a `get` and a `save` that share one table of
 * preferences.
 */
import type { SupportPref } from '#contract/CompanySettings'
import { people } from '../data/people'
import { ok, refuse, type Call } from '../server/answers'
import { isStaff, may } from '../server/who'
import { records } from '../tables/records'
import { noAccess } from '../tables/table'

const supportPrefs = records('CustomerSupportPrefID', (): (SupportPref & { customer: string })[] => [])

const managers = () => people.current.filter((each) => may(each, 'kestrova-admin-tools'))
/**
 * Leaves out `customer`, which is only for finding the row. A customer without a row gets both
 * fields undefined.
 */
const asSent = ({ CustomerSupportPrefID, AccountManagerEmployeeID }: SupportPref = {}) => ({
  CustomerSupportPrefID,
  AccountManagerEmployeeID,
})

/** The two answers about who looks after a customer, which is an organisation or a partner. Each has one preference at most. */
export function supportOf(customerOf: (call: Call) => string) {
  const storedFor = (call: Call) => supportPrefs.current.find((each) => each.customer === customerOf(call))
  return {
    get(_: object, call: Call) {
      if (!isStaff(call)) return refuse(noAccess)
      const AccountManagers = managers().map(({ EmployeeID, FullName }) => ({ EmployeeID, FullName }))
      return ok({ SupportPref: asSent(storedFor(call)), AccountManagers })
    },

    save({ supportPref }: { supportPref: SupportPref }, call: Call) {
      if (!isStaff(call)) return refuse(noAccess)
      // An ID of 0 or none becomes null, which clears the manager and skips the check below.
      const id = supportPref.AccountManagerEmployeeID || null
      if (id && !managers().some((each) => each.EmployeeID === id)) return refuse('An account manager must be one of our staff.')
      // Adding a row only if none is stored keeps it to one per customer.
      const stored = storedFor(call) ?? supportPrefs.add({ customer: customerOf(call) })
      stored.AccountManagerEmployeeID = id
      return ok(asSent(stored))
    },
  }
}
