import { Browser } from '@capacitor/browser'

export default {
  open(url: string) {
    if (/^https?:/i.test(url)) void Browser.open({ url })
    // Other schemes, such as a store's, belong to other apps; the shell hands these over.
    else window.open(url, '_self')
  },
}
