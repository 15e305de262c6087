import { useEditor } from '#app/Controllers/Workstation/useEditor'

export default function QRCodeItemCtrl() {
  return useEditor('AppQRCode', {
    // A poster's code may be stored without seconds, and can be saved as it is.
    toForm: (qrCodeItem) => ({ ...qrCodeItem, ValidForSeconds: qrCodeItem.ValidForSeconds ?? 0 }),
    isComplete: ({ ActivityTypeID, ValidForSeconds }) => Number.isFinite(ActivityTypeID) && Number.isFinite(ValidForSeconds),
  })
}
