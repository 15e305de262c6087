/*
 * Answers requests about connected apps and devices, all wrapped in whileOffered for AllowDevices.
 * Loading the module also adds the service and Google pages. A Google account is connected in two
 * steps: GetGoogleAuth trades a code for tokens, and SaveGoogleAuth takes a token back, checks
 * whose it is and stores the connection.
 */
import type { GoogleTokens } from '#contract/Devices'
import { whileOffered } from '../accounts/products'
import { ok, refuse } from '../server/answers'
import { activityImageUrl } from '../server/content'
import { catalogueFor, connect, connectionsOf } from '../data/connections'
import { personByID } from '../data/people'
import { serviceIDs } from '../data/serviceCatalogue'
import { googlePages, profileOf, tokensFor } from '../pages/google'
import { addPages } from '../pages/index'
import { servicePages } from '../pages/services'
import { individual } from '../server/who'

addPages({ ...servicePages, ...googlePages })

export const answers = whileOffered('AllowDevices', {
  'Devices\\TandrelServiceList': (_, call) => ok(catalogueFor(individual(call)!, call.onPhone)),
  'Devices\\ResyncValidicDevicesFromAPI': () => ok(),

  'Devices\\FitbitProfile'(_, call) {
    const member = individual(call)!
    if (!connectionsOf(member)[serviceIDs.Fitbit]) return refuse('Fitbit is not connected.')
    return ok({ avatar: activityImageUrl('person', '12828c'), displayName: `${member.FirstName} on the move`, fullName: member.FullName })
  },

  'Devices\\TandrelRequestNewServiceHalvex': ({ servicerequest }) =>
    servicerequest?.trim() && servicerequest.length <= 100 ? ok() : refuse('Please name the app or device in at most 100 characters.'),

  'AddActivity\\GetGoogleAuth'({ code, grant_type }) {
    // This is false for another grant_type and empty for a code that tokensFor doesn't know; both
    // end in the refusal.
    const response = grant_type === 'authorization_code' && tokensFor(code)
    return response ? ok({ response }) : refuse('Google does not know this code.')
  },

  'AddActivity\\SaveGoogleAuth'({ accessToken, googleid, googleemail }, call) {
    const profile: { id?: number } | undefined = profileOf((JSON.parse(accessToken) as GoogleTokens).access_token)
    // The profile's id is a number and googleid is text, hence the conversion. The check stands
    // before GoogleID is set, so a mismatch changes nothing.
    if (String(profile?.id) !== googleid) return refuse('This token belongs to another Google account.')
    const member = personByID(individual(call)!.EmployeeID)!
    member.GoogleID = googleid
    connect(member, serviceIDs['Google Fit'], { GoogleEmail: googleemail })
    return ok()
  },
})
