/** Masks, message boxes and yes/no questions. */
export interface UI {
  /** Masks the page, or one element; page masks are counted. Prefer `masked`, which releases once. */
  ShowMask(message?: string, element?: string | Element, percentage?: number): void
  HideMask(element?: string | Element): void
  /** Masks the page while `work` runs, and releases the mask once, whatever the outcome. */
  masked<Result>(work: () => Promise<Result>, message?: string): Promise<Result>
  /** The callback runs when the box is closed, or at once when no box is shown. */
  ShowAlert(message: string | undefined, title?: string, callback?: () => void, buttonText?: string): void
  /** Resolves to the answer after its action has run. */
  Confirm(message: string, title?: string, onConfirm?: () => void, onDecline?: () => void): Promise<boolean>
  toggleAccordion(id: string | number, prefix?: string): void
  actionButtonCreate(icon: string, color: string, onClick: () => void): FloatingButton
}

/** A floating action button over the page. */
export interface FloatingButton {
  readonly visible: boolean
  show(): void
  /** Completes when the button is hidden. */
  hide(): Promise<void>
  remove(): void
}

declare module '#framework/modules' {
  interface Services {
    UI: UI
  }
}
