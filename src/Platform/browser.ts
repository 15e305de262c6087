/** The browser lacks what the console is drawn and operated with. */
export const isOutdated = () => !CSS.supports('selector(:has(a))') || !CSS.supports('color', 'color-mix(in srgb, red, blue)') || !('inert' in HTMLElement.prototype)
