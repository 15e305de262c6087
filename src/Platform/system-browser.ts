/** Opens an address outside the app: on the phone in the system's browser, elsewhere in a new tab. */
export function openInBrowser(url: string) {
  window.open(url, '_blank', 'noopener')
}
