import { useEditor } from '#app/Controllers/Workstation/useEditor'

export default function QRCodeItemCtrl() {
  return useEditor('AppQRCode', {
    // A poster's code may be stored without seconds, and can be saved as it is.
    toForm: (qrCodeItem) => ({ ...qrCodeItem, ValidForSeconds: qrCodeItem.ValidForSeconds ?? 0 }),
    complaint: ({ ActivityTypeID, ValidForSeconds }) =>
      !(Number.isFinite(ActivityTypeID) && Number.isFinite(ValidForSeconds)) &&
      'A code needs an activity type ID and the seconds it is valid for.',
  })
}
