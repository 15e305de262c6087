/*
 * Keeps the members' mobile devices, starting from an empty list.
 */
import type { DeviceInfo } from '#contract/MobileApp'
import { remembered } from '../server/state'

export interface MemberDevice extends DeviceInfo {
  EmployeeMobileDeviceID: number
}

export const devices = remembered((): MemberDevice[] => [])
