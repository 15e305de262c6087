import '#framework/environment'
import { registerAll } from '#framework/components'
import { Web } from './Apps/Web'
import { KvCookies } from './Services/KvCookies'
import { MiniCache } from './Services/MiniCache'
import { MobileTransitions } from './Services/MobileTransitions'
import { MobileUnifyAPI } from './Services/MobileUnifyAPI'
import { UIKit } from './Services/UIKit'
import { start } from './start'

registerAll([UIKit, KvCookies, MiniCache, MobileTransitions, MobileUnifyAPI, Web])

start(['message-boxes'])
