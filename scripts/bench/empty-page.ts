import { build } from 'vite'
import { configFor } from '../../vite.config'

/** Builds the page of `empty`: Vue, its router and Quasar with one field, built and served as the app is. */
export async function buildEmptyPage() {
  const { build: options, ...config } = await configFor('api')
  await build({
    ...config,
    publicDir: false,
    logLevel: 'error',
    build: { ...options, outDir: 'dist/samples', emptyOutDir: false, rolldownOptions: { input: 'scripts/bench/empty/index.html' } },
  })
  return '/scripts/bench/empty/index.html'
}
