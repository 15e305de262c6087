import '#framework/environment'
import { registerAll } from '#framework/components'
import { Web } from './Apps/Web'
import { UIKit } from './Services/UIKit'
import { start } from './start'

registerAll([UIKit, Web])

start(['message-boxes'])
