/*
 * Starts the build that the loader picks when the purpose is "api". The environment is imported
 * first because modules are evaluated in the order of their imports. Registration comes next, and
 * the start last.
 */
import '#framework/environment'
import { registerAll } from '#framework/components'
import { Api } from './Apps/Api'
import { Console } from './Controllers/Console'
import { Global } from './Controllers/Global'
import { Resources } from './Controllers/Resources'
import { Help } from './Controllers/Support'
import { HelpIcon } from './Directives/HelpIcon'
import { HelpText } from './Directives/HelpText'
import { KvCookies } from './Services/KvCookies'
import { Menu } from './Services/Menu'
import { MiniCache } from './Services/MiniCache'
import { MobileTransitions } from './Services/MobileTransitions'
import { MobileUnifyAPI } from './Services/MobileUnifyAPI'
import { Portal } from './Services/Portal'
import { UITabs as ScrollHash } from './Services/ScrollHash'
import { UIKit } from './Services/UIKit'
import { UITabs } from './Services/UITabs'
import { start } from './start'

// Beyond what the web build registers, this list has `Console`, `Menu` and `Portal`, and it ends
// with `Api` in place of `Web`. `ScrollHash` is an alias, since its class is also exported as
// `UITabs`.
registerAll([
  Console,
  Global,
  Help,
  HelpIcon,
  HelpText,
  Resources,
  UIKit,
  KvCookies,
  Menu,
  MiniCache,
  MobileTransitions,
  MobileUnifyAPI,
  Portal,
  ScrollHash,
  UITabs,
  Api,
])

// The message boxes come from a directive of `UIKit`, so that class has to be in the list above.
start(['help-dialogs', 'message-boxes'])
