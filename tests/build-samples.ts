import { build } from 'vite'
import { configFor } from '../vite.config'

/** Builds the page of samples, which belongs to none of the app's bundles. */
export default async function buildSamples() {
  const { build: options, ...config } = await configFor('web')
  await build({
    ...config,
    publicDir: false,
    logLevel: 'error',
    build: { ...options, outDir: 'dist/samples', rolldownOptions: { input: 'sandbox/samples/index.html' } },
  })
}
