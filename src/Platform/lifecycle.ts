/** The app's own events, as the native shell sends them; in a browser from the page. */
export interface Lifecycle {
  onUrlOpen(listener: (event: { url: string }) => void): void
  onPause(listener: () => void): void
  onResume(listener: () => void): void
  onBackButton(listener: () => void): void
  hideSplash(): void
  showKeyboardBar(): void
  closeApp(): void
}
