import '#framework/environment'
import { registerAll } from '#framework/components'
import { BiometricsCard } from '#app/Directives/BiometricsCard'
import { Calendar } from '#app/Directives/Calendar'
import { CSSHeightSquare } from '#app/Directives/CSSHeightSquare'
import { ProgressBar } from '#app/Directives/ProgressBar'
import { CellEditors } from '#app/Services/Grid/CellEditors'
import { CellRenderers } from '#app/Services/Grid/CellRenderers'
import { Grid } from '#app/Services/Grid/Grid'
import { KvCookies } from '#app/Services/KvCookies'
import { MiniCache } from '#app/Services/MiniCache'
import { MobileServices } from '#app/Services/MobileServices'
import { MobileTransitions } from '#app/Services/MobileTransitions'
import { MobileUnifyAPI } from '#app/Services/MobileUnifyAPI'
import { UIKit } from '#app/Services/UIKit'
import { UITabs } from '#app/Services/UITabs'
import { start } from '#app/start'
import { Samples } from './Samples'

registerAll([
  BiometricsCard, CSSHeightSquare, Calendar, ProgressBar, CellEditors, CellRenderers, Grid,
  KvCookies, MiniCache, MobileServices, MobileTransitions, MobileUnifyAPI, UIKit, UITabs, Samples,
])

start(['message-boxes'])
