/** The phone app's port; the console and the api pages follow. */
export const firstPort = Number(process.env.PORT ?? 8100)
