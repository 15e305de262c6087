import '#framework/environment'
import { registerAll } from '#framework/components'
import { Api } from './Apps/Api'
import { UIKit } from './Services/UIKit'
import { start } from './start'

registerAll([UIKit, Api])

start(['message-boxes'])
