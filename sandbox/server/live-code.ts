import { join } from 'node:path'
import { createServer, createServerModuleRunner, normalizePath } from 'vite'

type Routes = typeof import('../routes')

/**
 * The server's code as it stands on disk. A file that changes runs anew with all that import it; the others keep what
 * they remember, so that everybody stays signed in.
 */
export async function liveRoutes(root: string) {
  const vite = await createServer({
    configFile: false,
    root,
    logLevel: 'error',
    cacheDir: 'node_modules/.vite/sandbox',
    optimizeDeps: { noDiscovery: true },
    server: { middlewareMode: true, hmr: false, ws: false, watch: { ignored: ['**/dist/**'] } },
  })
  const runner = createServerModuleRunner(vite.environments.ssr, { hmr: false })
  const modules = runner.evaluatedModules
  const gathered = ['areas', 'help'].map((folder) => normalizePath(join(root, 'sandbox', folder, '/')))
  const changed = new Set<string>()
  const load = () => runner.import<Routes>('/sandbox/routes.ts')
  let routes = load()

  vite.watcher.on('all', (_, path) => {
    const file = normalizePath(path)
    if (modules.getModulesByFile(file)) changed.add(file)
    // Nothing imports a new file of these folders yet.
    for (const folder of gathered) if (file.startsWith(folder)) changed.add(`${folder}index.ts`)
  })

  function forgetChanged() {
    const old = new Set([...changed].flatMap((file) => [...(modules.getModulesByFile(file) ?? [])]))
    changed.clear()
    for (const module of old) for (const id of module.importers) old.add(modules.getModuleById(id) ?? module)
    for (const module of old) modules.invalidateModule(module)
  }

  await routes
  return () => {
    if (!changed.size) return routes
    forgetChanged()
    return (routes = load())
  }
}
