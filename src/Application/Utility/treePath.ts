/** A screen that walks down a tree keeps its place in its address: one slug a level, joined by "/". */

export const formatForURL = (text: string) => text.replace(/\s+/g, '-').toLowerCase()

/** The slugs from the top down. A path of the screen's own word alone, `home`, is the top too. */
export const slugsOf = (path: string | null | undefined, home: string) => (!path || path === home ? [] : path.split('/'))

/** The path of the first `levels` slugs. */
export const pathUpTo = (slugs: string[], levels = slugs.length) => slugs.slice(0, levels).join('/')

/** The path one level further down, to what has this name. */
export const pathInto = (slugs: string[], name: string) => [...slugs, formatForURL(name)].join('/')
