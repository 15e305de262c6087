/** Adds what one file brings to what all have brought. Of two entries of one name, one would be lost without a word. */
export function joinOnce<All extends object>(all: All, more: All | undefined, file: string) {
  const taken = Object.keys(more ?? {}).find((name) => Object.hasOwn(all, name))
  if (taken) throw new Error(`${file} brings "${taken}", which another file has brought already.`)
  Object.assign(all, more)
}
