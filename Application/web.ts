/*
 * Starts the build that the loader picks when the purpose is "web". The environment is evaluated
 * before the other imports, then the classes are registered, and only then does the app start.
 */
import '#framework/environment'
import { registerAll } from '#framework/components'
import { Web } from './Apps/Web'
import { Global } from './Controllers/Global'
import { Resources } from './Controllers/Resources'
import { Help } from './Controllers/Support'
import { HelpIcon } from './Directives/HelpIcon'
import { HelpText } from './Directives/HelpText'
import { KvCookies } from './Services/KvCookies'
import { MiniCache } from './Services/MiniCache'
import { MobileTransitions } from './Services/MobileTransitions'
import { MobileUnifyAPI } from './Services/MobileUnifyAPI'
import { UITabs as ScrollHash } from './Services/ScrollHash'
import { UITabs } from './Services/UITabs'
import { UIKit } from './Services/UIKit'
import { start } from './start'

// A class that is imported but left out of this list is not registered. `Menu` and `Portal` aren't
// among these, so shared code can't count on them here.
registerAll([Global, Help, HelpIcon, HelpText, Resources, ScrollHash, UIKit, UITabs, KvCookies, MiniCache, MobileTransitions, MobileUnifyAPI, Web])

start(['help-dialogs', 'message-boxes'])
