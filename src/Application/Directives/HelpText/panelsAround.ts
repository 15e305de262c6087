import { inject, provide, type InjectionKey } from 'vue'

const key: InjectionKey<() => string[]> = Symbol('help panels')

/**
 * For what shows help panels: gives those of them that no help around it shows already. An answer that names its own
 * panel would hold itself without end.
 */
export function usePanels(panelIDs: () => string | number | undefined) {
  const around = inject(key, () => [] as string[])
  const own = () =>
    String(panelIDs() ?? '')
      .split(',')
      .map((id) => id.trim())
      .filter(Boolean)
  provide(key, () => [...around(), ...own()])
  return () =>
    own()
      .filter((id) => !around().includes(id))
      .join()
}
