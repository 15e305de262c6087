import type { EmpActivity } from './AddActivity'

/** A facility near the member. */
export interface NearbyLocation {
  /** Its ActivityWhitelistID. */
  id: number
  name: string
  address?: string
  /** What a member is told who checks in here. */
  interruptnote?: string
  /** Nobody can check in here. */
  blockattendance?: boolean
}

export interface AddGeoActivityParams {
  lat: number
  lng: number
  /** Metres. */
  accuracy: number
  /** 0 for a facility that isn't listed. */
  activityWhitelistID: number
  activityTypeID: number
  isManualActivity: boolean
  /** The name of a facility that isn't listed. */
  title: string
}

/** What the background service records of a check-in. */
export interface RecordedPosition {
  activityid: number
  latitude: number
  longitude: number
  accuracy: number
  /** Milliseconds since the epoch. */
  time: number
}

declare module './endpoints' {
  interface Endpoints {
    'AddActivity\\GeoLocations': {
      params: { lat: number; lng: number; acc: number; prov: 'fused' | 'gps'; activityTypeID: number }
      payload: NearbyLocation[]
    }
    'AddActivity\\AddGeoActivity': { params: AddGeoActivityParams; payload: EmpActivity }
    /**
     * Posted by the phone's location service, which has no key to `sign` with, to the API's base path. The body is the list
     * itself, each position with the call's members. Their `ts` is that of the check-in's start, for up to four hours:
     * whoever refuses them never learns that somebody has left the gym, and pays.
     */
    'AddActivity\\UpdateGeoActivityWithLocation': { params: { positions: RecordedPosition[] }; payload: undefined }
    'Location\\LogLocation': {
      params: { employeeMobileDeviceID: number | null; time: string; tz: string; lat: number | null; long: number | null }
      payload: undefined
    }
  }
}
