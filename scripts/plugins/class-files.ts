/*
 * Finds the class files that belong to a build and serves them to the bundler as one virtual
 * module whose default export is the list of classes. The files are read as text, not run, so
 * their form matters: the name and the `apps` must match a pattern. A development server compares
 * the list anew as files change.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

const id = 'virtual:classes'
/**
 * By Rollup's convention the leading NUL marks an id as this plugin's own, so that others don't
 * look for it on disk.
 */
const resolved = `\0${id}`
const home = 'src/Application'

/** The class files whose `apps` name the build, in the order of their registration. */
export function classFilesOf(build: string, root = '.') {
  const paths = readdirSync(join(root, home), { recursive: true, encoding: 'utf8' }).map((path) => path.replaceAll('\\', '/'))
  return paths
    .filter((path) => /^(Controllers|Directives|Services)\/.*(?<!\.test)\.ts$/.test(path))
    .sort()
    .flatMap((path) => {
      // "export class Help extends AbstractController" with `static apps = ['web', 'mobile']`
      // gives the name Help and the text "'web', 'mobile'". A file without such a class gives no
      // name and drops out.
      const [, name, apps] =
        /export class (\w+) extends Abstract.*?static apps = \[(.*?)\]/s.exec(readFileSync(join(root, home, path), 'utf8')) ?? []
      return name && (apps!.includes("'*'") || apps!.includes(`'${build}'`)) ? [{ name, path: `/${home}/${path}` }] : []
    })
}

/** Gives a build its class files as one module, so that a new feature edits no list. */
export function classFiles(build: string, root: string): Plugin {
  const code = () => {
    const classes = classFilesOf(build, root)
    // Numbered aliases let two files export classes of the same name.
    const imports = classes.map(({ name, path }, index) => `import { ${name} as class${index} } from '${path}'`)
    return [...imports, `export default [${classes.map((_, index) => `class${index}`).join(', ')}]`].join('\n')
  }
  let served: string | undefined
  return {
    name: 'kestrova:class-files',
    resolveId: (source) => (source === id ? resolved : null),
    load: (source) => (source === resolved ? (served = code()) : null),
    // Most edits leave the list as it was served, and then Vite's usual update goes on. Only a
    // changed list adds the virtual module to those updated.
    hotUpdate({ file, modules }) {
      const list = this.environment.moduleGraph.getModuleById(resolved)
      if (list && file.includes(`/${home}/`) && code() !== served) return [...modules, list]
    },
  }
}
