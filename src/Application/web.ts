import '#framework/environment'
import { registerAll } from '#framework/components'
import { Web } from './Apps/Web'
import { Account } from './Controllers/Account'
import { AddActivity } from './Controllers/AddActivity'
import { AuthWeb } from './Controllers/AuthWeb'
import { Console } from './Controllers/Console'
import { Dashboard } from './Controllers/Dashboard'
import { Global } from './Controllers/Global'
import { Resources } from './Controllers/Resources'
import { Help } from './Controllers/Support'
import { Timeline } from './Controllers/Timeline'
import { AttestationQuestions } from './Directives/AttestationQuestions'
import { CopyLinks } from './Directives/CopyLinks'
import { Announcements } from './Directives/Dashboard/AnnouncementsCard'
import { HelpCard } from './Directives/Dashboard/HelpCard'
import { NotificationsCard } from './Directives/Dashboard/NotificationsCard'
import { PrivacyCard } from './Directives/Dashboard/PrivacyCard'
import { TimelineCard } from './Directives/Dashboard/TimelineCard'
import { TodoCard } from './Directives/Dashboard/TodoCard'
import { HelpIcon } from './Directives/HelpIcon'
import { HelpText } from './Directives/HelpText'
import { Branding } from './Services/Branding'
import { DateUtilities } from './Services/DateUtilities'
import { Geo } from './Services/Geo'
import { CellEditors } from './Services/Grid/CellEditors'
import { CellRenderers } from './Services/Grid/CellRenderers'
import { Grid } from './Services/Grid/Grid'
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

// The order counts: the class files of the features replace the places that the console keeps for them.
registerAll([
  Console,
  Account,
  AddActivity,
  AuthWeb,
  Dashboard,
  Global,
  Help,
  Resources,
  Timeline,
  AttestationQuestions,
  CopyLinks,
  Announcements,
  HelpCard,
  NotificationsCard,
  PrivacyCard,
  TimelineCard,
  TodoCard,
  HelpIcon,
  HelpText,
  ViewUtilities,
  UIKit,
  Branding,
  Geo,
  CellEditors,
  CellRenderers,
  Grid,
  DateUtilities,
  KvCookies,
  Menu,
  MiniCache,
  MobileTransitions,
  MobileUnifyAPI,
  Portal,
  ScrollHash,
  UITabs,
  Web,
])

start(['help-dialogs', 'message-boxes'])
