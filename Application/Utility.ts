import { isEmpty } from './Utility/records'
import { error, isAndroid, log } from './Utility/reports'
import { versionCompare } from './Utility/versions'

/** The routines that everybody shares, under the names by which the app and its pages call them. */
export class Utility {
  Log = log
  Error = error
  IsAndroid = isAndroid
  VersionCompare = versionCompare
  IsEmpty = isEmpty
}

export const utility = new Utility()
