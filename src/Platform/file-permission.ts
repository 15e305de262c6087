import '#contract/simulator'
import { facility } from './facility'

/** "granted", or how the permission was refused. */
export type FilePermissionState = 'granted' | 'denied' | 'prompt' | 'prompt-with-rationale'

/** The permission to write files to the device's public storage. */
export interface FilePermission {
  check(): Promise<FilePermissionState>
  request(): Promise<FilePermissionState>
}

const state = async () => (window.simulator?.answers.files === false ? 'denied' : 'granted')

export const filePermission = facility<FilePermission>({ check: state, request: state }, () => import('./native/file-permission'))
