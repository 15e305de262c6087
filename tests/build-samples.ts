import { build, type Plugin } from 'vite'
import { configFor } from '../vite.config'

/** Builds the page of samples, which belongs to none of the app's bundles. */
export default async function buildSamples() {
  const { build: options, plugins, ...config } = await configFor('web')
  // Only the app's own page has a loader with files to fetch early.
  const ofSamples = (plugins!.flat() as Plugin[]).filter((plugin) => plugin && plugin.name !== 'kestrova:early-files')
  await build({
    ...config,
    plugins: ofSamples,
    publicDir: false,
    logLevel: 'error',
    build: { ...options, outDir: 'dist/samples', rolldownOptions: { input: 'sandbox/samples/index.html' } },
  })
}
