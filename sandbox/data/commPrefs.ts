import type { Permission } from '#contract/access'
import { commModes, type CommMode, type CommPrefGroup, type CommPrefOption } from '#contract/Communication'
import type { Individual } from '#contract/Menu'
import { opaqueID } from '../tools/ids'
import { remembered } from '../server/state'
import { people } from './people'

const off = { title: 'Off', value: 'off' }
const onOff = [{ title: 'On', value: 'on' }, off]
const digest = [{ title: 'Right away', value: 'immediately' }, { title: 'Daily digest', value: 'daily' }, off]
const summary = [{ title: 'Weekly', value: 'weekly' }, { title: 'Monthly', value: 'monthly' }, off]
const weekdays = [{ title: 'Every day', value: 'on' }, { title: 'Off on weekends', value: 'weekends-off' }, off]

type Category = [name: string, parent: number | null, options: Partial<Record<CommMode, CommPrefOption[]>>, permission?: Permission]

/** A category's place is its id. The first option holds where nobody has chosen; text messages are then not set. */
const categories: Category[] = [
  ['All Communications', null, { email: onOff, mobile: onOff, browser: onOff, sms: onOff }],
  ['Challenges', null, { email: onOff, mobile: onOff, browser: onOff }],
  ['Invitations', 1, { email: onOff, mobile: onOff, browser: onOff }],
  ['Chat Messages', 1, { email: digest, mobile: onOff, browser: onOff }],
  ['Rewards', null, { email: onOff, mobile: onOff, sms: onOff }],
  ['Payments', 4, { email: onOff, mobile: onOff, sms: onOff }],
  ['Progress Summary', 4, { email: summary }],
  ['Reminders', null, { email: weekdays, mobile: weekdays }],
  ['Goals', 7, { email: onOff, mobile: onOff }],
  ['Events', 7, { email: onOff, mobile: onOff }],
  ['Administrator Updates', null, { email: digest }, 'org-admin'],
]

/** What members have chosen, by their id and the type's. */
const chosen = remembered(() => new Map<string, string>())

export const choose = ({ EmployeeID }: Individual, CommPrefTypeID: number, value: string) =>
  void chosen.current.set(`${EmployeeID} ${CommPrefTypeID}`, value)

const defaults = remembered(() => new Map<string, Map<number, string>>())

/** The defaults of an organisation, or of one of its user groups: values by CommPrefTypeID, to be changed in place. */
export function commDefaultsOf(EmployerID: number | undefined, FeatureSetID = 0) {
  const key = `${EmployerID} ${FeatureSetID}`
  if (!defaults.current.has(key)) defaults.current.set(key, new Map())
  return defaults.current.get(key)!
}

/** The member's own choice, else the user group's default, else the organisation's, whose "off" locks the group's. */
export const preferencesOf = ({ EmployeeID, EmployerID, FeatureSetID }: Individual) =>
  categoriesWith((id) => {
    const ofOrganization = commDefaultsOf(EmployerID).get(id)
    const ofGroup = ofOrganization?.includes('off') ? undefined : commDefaultsOf(EmployerID, FeatureSetID).get(id)
    return chosen.current.get(`${EmployeeID} ${id}`) ?? ofGroup ?? ofOrganization
  })

export const categoriesWith = (valueOf: (CommPrefTypeID: number) => string | undefined) =>
  categories.map(([Name, ParentCommPrefGroupID, offered, RequiredPermission = null], CommPrefGroupID): CommPrefGroup => {
    const types = commModes.flatMap((mode, place) => {
      const options = offered[mode]
      if (!options) return []
      const CommPrefTypeID = CommPrefGroupID * commModes.length + place
      const value = valueOf(CommPrefTypeID)
      const curSetting = options.find((each) => each.value === value) ?? (mode === 'sms' ? undefined : options[0])
      return [[mode, { CommPrefTypeID, CommPrefGroupID, options, curSetting }] as const]
    })
    return { CommPrefGroupID, ParentCommPrefGroupID, Name, RequiredPermission, types: Object.fromEntries(types) }
  })

/** Opens a member's preferences, and nothing else. */
export const iidOf = ({ EmployeeID }: Individual) => opaqueID('preferences', EmployeeID)
export const personByIID = (iid: string) => people.current.find((each) => iidOf(each) === iid)
