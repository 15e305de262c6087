const memories: { reset(): void }[] = []

/** What the server knows: made by `make` at the start, and again at each reset. */
export function remembered<T extends object>(make: () => T) {
  const memory = {
    current: make(),
    reset() {
      memory.current = make()
    },
  }
  memories.push(memory)
  return memory as { readonly current: T }
}

/** Back to the first moment; tests do this so that none sees what another wrote. */
export const resetAll = () => memories.forEach((memory) => memory.reset())
