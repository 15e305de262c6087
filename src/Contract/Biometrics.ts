import type { BaseUnit } from './AddActivity'
import type { DocContent } from './Documents'
import { convertUnits } from './units'

/** One measurement of a member, with its history and how the latest value is rated. */
export interface Biometric {
  title: string
  series: { name: string; data: { x: string | number; y: number }[] }[]
  /** The rating of the latest value, as the constants name its colour. */
  severity?: string
  /** The rating in words. */
  label?: string
  /** HTML. */
  description?: string
}

/** A measure that members may report. */
export interface BiometricType {
  BiometricTypeID: number
  Name: string
  ShortName?: string | null
  /** The types of one group are entered together. */
  DisplayGroup: string | null
  ImageUrl?: string | null
  BaseUnitID?: number | null
  /** More than this nobody has, in the type's own unit: a digit too many would stay in the member's chart. */
  MaxValue?: number
}

/** Says that a value is more than anybody has. It may be given in another unit than the type's own. */
export function excessOf({ Name, MaxValue }: BiometricType, value: number, own?: BaseUnit, given = own) {
  if (MaxValue === undefined) return undefined
  const most = own && given ? convertUnits(MaxValue, own, given) : MaxValue
  if (value <= most) return undefined
  return `Please check ${Name}: ${value.toLocaleString('en-US')} is more than ${Math.round(most).toLocaleString('en-US')}${given ? ` ${given.UnitPlural}` : ''}.`
}

/** A value as it was typed, in the unit that was chosen for it. */
export interface ReportedBiometric {
  BiometricTypeID: number
  Value: number
  OriginalBaseUnitID: number | null
}

declare module './endpoints' {
  interface Endpoints {
    /** By the name of their group, then by the kind of chart. */
    'Biometrics\\GetEmployeeBiometrics': { params: object; payload: { BiometricsGrouped: Record<string, Record<string, Biometric>> } }
    'AddActivity\\AvailableBiometricTypes': { params: object; payload: BiometricType[] }
    /** `whenOccur` is a day without a time, and none to come. */
    'AddActivity\\AddReportBiometric': { params: { biometrics: ReportedBiometric[]; whenOccur: string }; payload: undefined }
    /** A download: the blank form of the member whose EncryptedEmployeeID is given. */
    'AddActivity\\GetBiometricFormTemplate': { params: { employeeIDLong: string; all: boolean }; payload: undefined }
    'AddActivity\\AddDocBiometric': { params: { uploaddoc: DocContent; unifyapifileupload: true }; payload: undefined }
  }
}
