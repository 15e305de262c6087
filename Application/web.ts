import '#framework/environment'
import { registerAll } from '#framework/components'
import { Web } from './Apps/Web'
import { start } from './start'

registerAll([Web])

start()
