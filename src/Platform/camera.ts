import { facility } from './facility'

export interface Photo {
  path: string
  /** As in "jpeg". */
  format: string
  base64: string
}

export interface PhotoOptions {
  /** From 0 to 100. */
  quality: number
  /** The most pixels of either side. */
  size: number
}

export interface Camera {
  /** Of each: "granted", "limited", or how it was refused. */
  requestPermissions(): Promise<{ camera: string; photos: string }>
  /** The person chooses between the camera and their library. Fails also when they cancel. */
  takePhoto(options: PhotoOptions): Promise<Photo>
}

const browser: Camera = {
  async requestPermissions() {
    const answer = window.simulator?.answers.camera
    return { camera: answer === 'refused' ? 'denied' : 'granted', photos: answer === 'photosRefused' ? 'denied' : 'granted' }
  },

  async takePhoto(options) {
    const file = await chooseImage()
    return { path: file.name, format: 'jpeg', base64: (await reduced(file, options)).split(',')[1]! }
  },
}

export const camera = facility(browser, () => import('./native/camera'))

let sharedField: HTMLInputElement | undefined

/** One field serves every photo, and lets go of its file: the browser may keep a field that has opened its dialog. */
function chooseImage() {
  const field = (sharedField ??= Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', hidden: true }))
  // Some browsers tell nothing of a field that is not on the page.
  document.body.append(field)
  return new Promise<File>((resolve, reject) => {
    field.onchange = field.oncancel = () => (field.files?.[0] ? resolve(field.files[0]) : reject(new Error('No picture was chosen.')))
    field.click()
  }).finally(() => Object.assign(field, { value: '', onchange: null, oncancel: null }).remove())
}

async function reduced(file: File, { quality, size }: PhotoOptions) {
  const image = await createImageBitmap(file)
  const scale = Math.min(1, size / Math.max(image.width, image.height))
  const canvas = Object.assign(document.createElement('canvas'), {
    width: Math.round(image.width * scale),
    height: Math.round(image.height * scale),
  })
  const pen = canvas.getContext('2d')!
  // What is transparent would turn black.
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.drawImage(image, 0, 0, canvas.width, canvas.height)
  image.close()
  return canvas.toDataURL('image/jpeg', quality / 100)
}
