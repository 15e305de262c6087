import type { DeviceInfo } from '#contract/MobileApp'
import { remembered } from '../state'

export interface MemberDevice extends DeviceInfo {
  EmployeeMobileDeviceID: number
}

export const devices = remembered((): MemberDevice[] => [])
