import '#framework/environment'
import { registerAll } from '#framework/components'
import { Mobile } from './Apps/Mobile'
import { installPageGlobals } from './page-globals/install'
import { start } from './start'
import { Account } from './Controllers/Account'
import { AddActivity } from './Controllers/AddActivity'
import { AddBiometric } from './Controllers/AddBiometric'
import { Admin } from './Controllers/Admin'
import { AppsDevices as AppsDevicesControllers } from './Controllers/AppsDevices'
import { AuthMobile } from './Controllers/AuthMobile'
import { Benefit } from './Controllers/Benefit'
import { Challenges } from './Controllers/Challenges'
import { CommPrefs } from './Controllers/CommPrefs'
import { CorporateRatesMobile } from './Controllers/CorporateRatesMobile'
import { Dashboard } from './Controllers/Dashboard'
import { Discounts } from './Controllers/Discounts'
import { Earnings } from './Controllers/Earnings'
import { Events } from './Controllers/Events'
import { Global } from './Controllers/Global'
import { Goals } from './Controllers/Goals'
import { GoalsCreate } from './Controllers/GoalsCreate'
import { Learn } from './Controllers/Learn'
import { MobileControllers } from './Controllers/MobileApp'
import { MyHealth } from './Controllers/MyHealth'
import { NoLocation } from './Controllers/NoLocation'
import { Requirements as RequirementsControllers } from './Controllers/Requirements'
import { Resources } from './Controllers/Resources'
import { RewardSettings } from './Controllers/RewardSettings'
import { RewardsMall } from './Controllers/RewardsMall'
import { Help } from './Controllers/Support'
import { Surveys } from './Controllers/Surveys'
import { Timeline } from './Controllers/Timeline'
import { Wishlist } from './Controllers/Wishlist'
import { AttestationQuestions } from './Directives/AttestationQuestions'
import { BiometricsCard } from './Directives/BiometricsCard'
import { CSSHeightSquare } from './Directives/CSSHeightSquare'
import { Calendar as CalendarElement } from './Directives/Calendar'
import { ChallengeLeaderboard } from './Directives/ChallengeLeaderboard'
import { ChallengeParticipants } from './Directives/ChallengeParticipants'
import { Chat } from './Directives/Chat'
import { Announcements } from './Directives/Dashboard/AnnouncementsCard'
import { Calendar as CalendarCard } from './Directives/Dashboard/CalendarCard'
import { EarningsCard } from './Directives/Dashboard/EarningsCard'
import { HelpCard } from './Directives/Dashboard/HelpCard'
import { NotificationsCard } from './Directives/Dashboard/NotificationsCard'
import { PrivacyCard } from './Directives/Dashboard/PrivacyCard'
import { Recommendations } from './Directives/Dashboard/RecommendationsCard'
import { Requirements as RequirementsCard } from './Directives/Dashboard/RequirementsCard'
import { TimelineCard } from './Directives/Dashboard/TimelineCard'
import { TodoCard } from './Directives/Dashboard/TodoCard'
import { EarningsRow } from './Directives/EarningsRow'
import { EditAttestationQuestion } from './Directives/EditAttestationQuestion'
import { HTMLEditor } from './Directives/HTMLEditor'
import { HelpIcon } from './Directives/HelpIcon'
import { HelpText } from './Directives/HelpText'
import { PayableItems } from './Directives/MyHealth/PayableItems'
import { PlanViewer } from './Directives/PlanViewer'
import { ProgressBar } from './Directives/ProgressBar'
import { Survey } from './Directives/Survey'
import { Chart } from './Directives/SurveyChart'
import { SurveyPage } from './Directives/SurveyPage'
import { AppsDevices as AppsDevicesService } from './Services/AppsDevices'
import { BenefitPlanUtilities } from './Services/BenefitPlanUtilities'
import { Branding } from './Services/Branding'
import { DateUtilities } from './Services/DateUtilities'
import { DevicesSyncWeb } from './Services/DevicesSyncMobile'
import { Geo } from './Services/Geo'
import { CellEditors } from './Services/Grid/CellEditors'
import { CellRenderers } from './Services/Grid/CellRenderers'
import { Grid } from './Services/Grid/Grid'
import { KvCookies } from './Services/KvCookies'
import { LogLocation } from './Services/LogLocation'
import { Menu } from './Services/Menu'
import { MiniCache } from './Services/MiniCache'
import { MobileServices } from './Services/MobileServices'
import { MobileTransitions } from './Services/MobileTransitions'
import { MobileUX } from './Services/MobileUX'
import { MobileUnifyAPI } from './Services/MobileUnifyAPI'
import { Notifications } from './Services/Notifications'
import { UITabs as ScrollHash } from './Services/ScrollHash'
import { UIKit } from './Services/UIKit'
import { UITabs as UITabsService } from './Services/UITabs'
import { ViewUtilities } from './Services/ViewUtilities'

// The order counts: where two classes register one name, the later one holds.
registerAll([
  Account,
  AddActivity,
  AddBiometric,
  Admin,
  AppsDevicesControllers,
  AuthMobile,
  Benefit,
  Challenges,
  CommPrefs,
  CorporateRatesMobile,
  Dashboard,
  Discounts,
  Earnings,
  Events,
  Global,
  Goals,
  GoalsCreate,
  Learn,
  MobileControllers,
  MyHealth,
  NoLocation,
  RequirementsControllers,
  Resources,
  RewardSettings,
  RewardsMall,
  Help,
  Surveys,
  Timeline,
  Wishlist,
  AttestationQuestions,
  BiometricsCard,
  CSSHeightSquare,
  CalendarElement,
  ChallengeLeaderboard,
  ChallengeParticipants,
  Chat,
  Announcements,
  CalendarCard,
  EarningsCard,
  HelpCard,
  NotificationsCard,
  PrivacyCard,
  Recommendations,
  RequirementsCard,
  TimelineCard,
  TodoCard,
  EarningsRow,
  EditAttestationQuestion,
  HTMLEditor,
  HelpIcon,
  HelpText,
  PayableItems,
  PlanViewer,
  ProgressBar,
  Survey,
  Chart,
  SurveyPage,
  ViewUtilities,
  UIKit,
  AppsDevicesService,
  BenefitPlanUtilities,
  Branding,
  DateUtilities,
  DevicesSyncWeb,
  Geo,
  CellEditors,
  CellRenderers,
  Grid,
  KvCookies,
  LogLocation,
  Menu,
  MiniCache,
  MobileServices,
  MobileTransitions,
  MobileUX,
  MobileUnifyAPI,
  Notifications,
  ScrollHash,
  UITabsService,
  Mobile,
])

installPageGlobals()
start(['floating-buttons', 'help-dialogs', 'barcode-scanner-overlay'])
