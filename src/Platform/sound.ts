/** Plays a sound of the package, such as "audio/success.mp3". Web views and browsers have the means themselves. */
export async function playSound(file: string) {
  // Nobody misses a sound that the browser holds back until the first touch.
  await new Audio(`/${file}`).play().catch(() => {})
}
