import '#framework/environment'
import { registerAll } from '#framework/components'
import { Api } from './Apps/Api'
import { start } from './start'

registerAll([Api])

start()
