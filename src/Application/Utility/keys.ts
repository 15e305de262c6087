/** For a form that is long, or creates something that can't be taken back: Enter in a field doesn't send it. */
export function holdEnter(event: KeyboardEvent) {
  if ((event.target as Element).matches('input:not([type="file"])')) event.preventDefault()
}
