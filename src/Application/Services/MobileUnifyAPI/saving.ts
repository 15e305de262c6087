let saves = 0

/** A save reads before it writes, and that belongs to it as the write does: if the session has ended, the page stays. */
export async function readToSave<Result>(read: () => Promise<Result>) {
  saves++
  try {
    return await read()
  } finally {
    saves--
  }
}

export const readsToSave = () => saves > 0
