/**
 * Describes the helpers that views call, and gives `service('ViewUtilities')` its type through the
 * declaration below.
 */
export interface ViewUtilities {
  openInNewTab(address: string): void
  trustSrc(address: string): string
  LogOut(): void
  filterArrayForTagsAutoComplete(texts: string[], query: string): string[]
}

declare module '#framework/modules' {
  interface Services {
    ViewUtilities: ViewUtilities
  }
}
