/*
 * Reads the member out of `root.RootData` anew at each call, so a sign-in or sign-out shows at
 * once.
 */
import type { Individual } from '#contract/Menu'
import { root } from '#framework/root'

const individual = () => root.RootData?.Individual
/**
 * `member('Email')` makes a function that gives the current value, or undefined without an
 * individual.
 */
const member =
  <Name extends keyof Individual>(name: Name) =>
  () =>
    individual()?.[name]

/** What the page's own scripts may know of the member. */
export const Login = {
  GetIndividualFromRoot: individual,
  // A stored id comes back as text, a lacking or empty one as the number 0.
  LegacyEmployeeID: () => localStorage.getItem('employeeid') || 0,
  IsSpoofedByAdmin: () => individual()?.SpoofedByAdmin === true,
  IsKestrovaAdmin: member('IsKestrovaAdmin'),
  // `Settings` appends this to its keys, so they end in 0 without a member.
  CurrentEmployeeID: () => individual()?.EmployeeID ?? 0,
  CurrentUsername: member('Email'),
  CurrentDeviceUserID: member('DeviceUserID'),
  CurrentDeviceUserToken: member('DeviceUserToken'),
  CurrentUserIsFullLogging: member('IsFullLogging'),
  CurrentUserCheckInMinimumSeconds: member('CheckInMinimumSeconds'),
  CurrentUserEligibilityStart: member('EligibilityStart'),
  CurrentUserIsAppleHealthConnected: member('IsAppleHealthConnected'),
  CurrentUserIsSamsungHealthConnected: member('IsSamsungHealthConnected'),
  CurrentUserGoogleID() {
    const id = individual()?.GoogleID
    // The texts "null" and "false" count as no id.
    return !id || id === 'null' || id === 'false' ? false : id
  },
}
