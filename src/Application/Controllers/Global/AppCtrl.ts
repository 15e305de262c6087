import { openReadMoreOnTap } from './readMore'

/** Serves the frame of the console and of the api pages; the phone has a controller of its own under this name. */
export default function AppCtrl() {
  openReadMoreOnTap()
}
