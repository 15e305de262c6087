/*
 * Checks two build helpers without running a build. The class files are looked up in a throwaway
 * project on disk, since the lookup reads real folders; the lazy imports are numbered in a short
 * text shaped like a bundle.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { classFilesOf } from './class-files'
import { numberImports } from './import-table'

/**
 * Paths are relative to `src/Application`. The folder is removed when the calling test ends,
 * passed or failed, so this must be called within a test.
 */
function projectWith(files: Record<string, string>) {
  const root = mkdtempSync(join(tmpdir(), 'classes-'))
  onTestFinished(() => rmSync(root, { recursive: true }))
  for (const [path, text] of Object.entries(files)) {
    const file = join(root, 'src/Application', path)
    mkdirSync(dirname(file), { recursive: true })
    writeFileSync(file, text)
  }
  return root
}

const classFile = (name: string, apps: string) =>
  `export class ${name} extends AbstractController {\n  static moduleName = 'm'\n  static apps = [${apps}]\n}`

test('a build gets the class files that name it, by path', () => {
  const root = projectWith({
    'Services/Kit.ts': classFile('Kit', "'*'"),
    'Directives/Cards/Help.ts': classFile('Help', "'web', 'mobile'"),
    'Controllers/Account.ts': classFile('Account', "'mobile', 'web'"),
    'Controllers/Scan.ts': classFile('Scanner', "'mobile'"),
    'Controllers/Scan/rules.ts': "export const apps = ['web']",
    'Controllers/Scan.test.ts': classFile('Fake', "'*'"),
    'Apps/Web.ts': classFile('Web', "'web'"),
  })
  // Scanner comes before Help because paths are sorted, not names: Controllers/Scan.ts precedes
  // Directives/Cards/Help.ts. Fake, a test file, and Web, outside the three folders, never appear,
  // and rules.ts holds no class. For "api" only the "'*'" of Kit fits.
  const names = (build: string) => classFilesOf(build, root).map(({ name }) => name)
  expect(names('web')).toEqual(['Account', 'Help', 'Kit'])
  expect(names('mobile')).toEqual(['Account', 'Scanner', 'Help', 'Kit'])
  expect(names('api')).toEqual(['Kit'])
})

// Places 0 and 1 stand for a.js and a.css, which become import 0; place 2 is b.js, import 1. The
// async form takes its module apart itself, so it gets the file names written out and adds nothing
// to `imports`.
test('plain lazy imports become numbers, and any other keeps its files', () => {
  const { code, imports } = numberImports(
    [
      'const __vite__mapDeps=(i,m=__vite__mapDeps,d=(m.f||(m.f=["a.js","a.css","b.js"])))=>i.map(i=>d[i]);',
      'p(()=>import(`./a.js`),__vite__mapDeps([0,1]));p(()=>import(`./b.js`).then(e=>e.t),__vite__mapDeps([2]))',
      'p(async()=>{let{x:e}=await import(`./b.js`);return{x:e}},__vite__mapDeps([2]))',
    ].join('\n'),
  )
  expect(imports).toEqual([['a.js', 'a.css'], ['b.js']])
  expect(code).toBe('p(e=>import(e),0);p(e=>import(e).then(e=>e.t),1)\np(async()=>{let{x:e}=await import(`./b.js`);return{x:e}},["b.js"])')
})
