/*
 * Runs the one Vite build that the first argument names.
 */
import { build } from 'vite'
import { configFor, type Build } from '../vite.config'

await build({ ...(await configFor(process.argv[2] as Build)), logLevel: 'warn' })
