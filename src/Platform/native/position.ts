import { Geolocation } from '@capacitor/geolocation'
import type { Position } from '../position'

/** The plugin's own codes for a refusal, for location services that give nothing, and for a time-out. An iPhone's that are off are a refusal. */
const codes: Record<string, number> = {
  'OS-PLUG-GLOC-0003': 1,
  'OS-PLUG-GLOC-0007': 1,
  'OS-PLUG-GLOC-0008': 1,
  'OS-PLUG-GLOC-0002': 2,
  'OS-PLUG-GLOC-0009': 2,
  'OS-PLUG-GLOC-0010': 3,
  'OS-PLUG-GLOC-0017': 2,
}

const position: Position = {
  current: (options) =>
    Geolocation.getCurrentPosition(options).then(
      ({ coords: { latitude, longitude, accuracy } }) => ({ latitude, longitude, accuracy }),
      ({ code = '', message }: { code?: string; message?: string }) => {
        throw Object.assign(new Error(message), { code: codes[code] ?? 0 })
      },
    ),
}
export default position
