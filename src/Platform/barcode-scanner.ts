import '#contract/simulator'

export interface ScannedCode {
  content?: string
  /** "QR_CODE", or what else was read. */
  format: string
}

/** The camera as a reader of QR codes. The phone's web view has the same means as a browser. */
export interface BarcodeScanner {
  isAvailable(): Promise<boolean>
  /** Asks for the camera: "granted", "limited", or how it was refused. */
  requestPermission(): Promise<string>
  /** Shows what the camera sees in `place`, until it sees a code; nothing when the scan is stopped. */
  scan(place: Element): Promise<ScannedCode | undefined>
  stop(): void
  toggleTorch(): void
}

const pause = 80

let camera: MediaStream | undefined
let opening: Promise<MediaStream> | undefined
let finish: ((code?: ScannedCode) => void) | undefined

const loadDecoder = () => import('./barcode-decoder')

/** Who asks while it is opening gets the same stream: a second one would never be closed. */
async function openCamera() {
  const video = { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } }
  return (camera ??= await (opening ??= navigator.mediaDevices.getUserMedia({ video }).finally(() => (opening = undefined))))
}

function closeCamera() {
  camera?.getTracks().forEach((track) => track.stop())
  camera = undefined
}

/** Where there is no camera, codes can come from the sandbox's panel alone. */
async function hasCamera() {
  const devices = (await navigator.mediaDevices?.enumerateDevices()) ?? []
  return devices.some(({ kind }) => kind === 'videoinput')
}

window.simulator?.on('barcode', ({ content, format = 'QR_CODE' }) => finish?.({ content, format }))

export const barcodeScanner: BarcodeScanner = {
  async isAvailable() {
    return window.simulator ? window.simulator.answers.camera !== 'missing' : hasCamera()
  },

  async requestPermission() {
    if (window.simulator?.answers.camera === 'refused') return 'denied'
    if (!(await hasCamera())) return 'granted'
    // Whoever scans will need it soon.
    void loadDecoder().catch(() => {})
    try {
      await openCamera()
    } catch (error) {
      // What else goes wrong is for the scan to tell.
      if ((error as Error).name === 'NotAllowedError') return 'denied'
    }
    return 'granted'
  },

  async scan(place) {
    const picture = Object.assign(document.createElement('video'), { muted: true, playsInline: true })
    try {
      return await new Promise<ScannedCode | undefined>((resolve, reject) => {
        finish = resolve
        watch(picture, place).catch(reject)
      })
    } finally {
      finish = undefined
      picture.remove()
      closeCamera()
    }
  },

  stop: () => finish?.(),

  toggleTorch() {
    const [track] = camera?.getVideoTracks() ?? []
    const torch = !(track?.getSettings() as { torch?: boolean } | undefined)?.torch
    // A camera without a light says so, and stays dark.
    track?.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] }).catch(() => {})
  },
}

async function watch(picture: HTMLVideoElement, place: Element) {
  if (!(await hasCamera())) return
  picture.srcObject = await openCamera()
  if (!finish) return closeCamera()
  place.prepend(picture)
  await picture.play()
  const { readQRCode } = await loadDecoder()
  while (picture.isConnected) {
    const content = await readQRCode(picture)
    if (content) return finish?.({ content, format: 'QR_CODE' })
    await new Promise((resolve) => setTimeout(resolve, pause))
  }
}
