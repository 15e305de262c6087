import '#framework/environment'
import { registerAll } from '#framework/components'
import { Api } from './Apps/Api'
import { AddActivity } from './Controllers/AddActivity'
import { Console } from './Controllers/Console'
import { Global } from './Controllers/Global'
import { Resources } from './Controllers/Resources'
import { Help } from './Controllers/Support'
import { Timeline } from './Controllers/Timeline'
import { AttestationQuestions } from './Directives/AttestationQuestions'
import { HelpIcon } from './Directives/HelpIcon'
import { HelpText } from './Directives/HelpText'
import { DateUtilities } from './Services/DateUtilities'
import { Geo } from './Services/Geo'
import { KvCookies } from './Services/KvCookies'
import { Menu } from './Services/Menu'
import { MiniCache } from './Services/MiniCache'
import { MobileTransitions } from './Services/MobileTransitions'
import { MobileUnifyAPI } from './Services/MobileUnifyAPI'
import { Portal } from './Services/Portal'
import { UITabs as ScrollHash } from './Services/ScrollHash'
import { UIKit } from './Services/UIKit'
import { UITabs } from './Services/UITabs'
import { ViewUtilities } from './Services/ViewUtilities'
import { start } from './start'

registerAll([
  Console,
  AddActivity,
  Global,
  Help,
  Timeline,
  AttestationQuestions,
  HelpIcon,
  HelpText,
  Resources,
  UIKit,
  DateUtilities,
  Geo,
  KvCookies,
  Menu,
  MiniCache,
  MobileTransitions,
  MobileUnifyAPI,
  Portal,
  ScrollHash,
  UITabs,
  ViewUtilities,
  Api,
])

start(['help-dialogs', 'message-boxes'])
