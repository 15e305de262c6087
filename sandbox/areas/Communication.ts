import { commModes } from '#contract/Communication'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { choose, personByIID, preferencesOf } from '../data/commPrefs'
import { individual, isStaff, may } from '../server/who'

const unknown = 'We do not know whose preferences these are.'

/** A link that names nobody does not fall back on who is signed in. */
const memberOf = (iid: string | undefined, call: Call) => (iid ? personByIID(iid) : individual(call))

export const answers: Answers = {
  'Communication\\GetCommPrefs': ({ iid }, call) => {
    const member = memberOf(iid, call)
    if (!member) return refuse(unknown)
    const { FirstName = '', LastName = '', Email = '' } = member
    const allPrefs = Object.fromEntries(preferencesOf(member).map((group) => [group.CommPrefGroupID, group]))
    return ok({ allPrefs, uniqueModesFromTypes: [...commModes], EmployeeInfo: { FirstName, LastName, Email } })
  },

  'Communication\\SetCommPrefs': ({ prefChangesByType, iid }, call) => {
    const member = memberOf(iid, call)
    if (!member) return refuse(unknown)
    const byStaff = !iid && isStaff(call)
    const open = preferencesOf(member).filter(({ RequiredPermission }) => !RequiredPermission || byStaff || may(member, RequiredPermission))
    const types = open.flatMap((group) => Object.values(group.types))
    const changes = Object.entries(prefChangesByType ?? {})
    const isOffered = ([id, value]: [string, string | null]) =>
      types.some((type) => type.CommPrefTypeID === Number(id) && type.options.some((option) => option.value === value))
    if (!changes.every(isOffered)) return refuse('One of these settings is not offered.')
    for (const [id, value] of changes) choose(member, Number(id), value!)
    return ok()
  },
}
