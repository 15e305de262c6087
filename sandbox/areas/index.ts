import { readdirSync } from 'node:fs'
import type { Answers } from '../server/answers'
import { joinOnce } from '../tools/joinOnce'

/** Every answer by its endpoint: each file of this folder exports the `answers` of its area. */
export const answers: Answers = {}

for (const file of readdirSync(import.meta.dirname).sort()) {
  if (!/^[A-Z]\w*\.ts$/.test(file)) continue
  joinOnce(answers, ((await import(/* @vite-ignore */ `./${file}`)) as { answers: Answers }).answers, `areas/${file}`)
}
