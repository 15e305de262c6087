import '#framework/environment'
import { registerAll } from '#framework/components'
import { Api } from './Apps/Api'
import { KvCookies } from './Services/KvCookies'
import { MiniCache } from './Services/MiniCache'
import { MobileTransitions } from './Services/MobileTransitions'
import { MobileUnifyAPI } from './Services/MobileUnifyAPI'
import { UIKit } from './Services/UIKit'
import { start } from './start'

registerAll([UIKit, KvCookies, MiniCache, MobileTransitions, MobileUnifyAPI, Api])

start(['message-boxes'])
