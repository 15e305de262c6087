import type { Rollup } from 'vite'

export const chunksOf = (bundle: Rollup.OutputBundle) => Object.values(bundle).filter((file) => file.type === 'chunk')

/** The first bundle of a build: what the loader asks for. The page of samples has none. */
export const appChunk = (build: string, bundle: Rollup.OutputBundle) =>
  chunksOf(bundle).find(({ facadeModuleId }) => facadeModuleId?.endsWith(`/Application/${build}.ts`))
