import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import type { Settings, ShellSettings } from '../../settings.ts'

export type Shell = Settings & ShellSettings & { appId: string; appName: string }

export function write(file: string, text: string) {
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, text)
}

/** Fails where the file lacks the place, as it may after an update of the projects' templates. */
export function replace(file: string, place: RegExp, by: string) {
  const text = readFileSync(file, 'utf8')
  if (text.search(place) < 0) throw new Error(`${file} has no place like ${place}.`)
  writeFileSync(file, text.replace(place, by))
}

/** Puts a marked block before `anchor`, in the place of the one from the last run. */
export function keepBlock(file: string, name: string, anchor: RegExp, content: string) {
  const comment = (words: string) => (file.endsWith('.xml') ? `<!-- ${words} -->` : `// ${words}`)
  const [begin, end] = [comment(`${name}: written by npm run native`), comment(`${name}: end`)]
  writeFileSync(file, readFileSync(file, 'utf8').replace(new RegExp(`${begin}.*?${end}\n`, 's'), ''))
  replace(file, anchor, `${begin}\n${content}\n${end}\n$&`)
}
