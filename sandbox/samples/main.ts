import '#framework/environment'
import classes from 'virtual:classes'
import { registerAll } from '#framework/components'
import { BiometricsCard } from '#app/Directives/BiometricsCard'
import { Calendar } from '#app/Directives/Calendar'
import { CSSHeightSquare } from '#app/Directives/CSSHeightSquare'
import { ProgressBar } from '#app/Directives/ProgressBar'
import { Geo } from '#app/Services/Geo'
import { MobileServices } from '#app/Services/MobileServices'
import { start } from '#app/start'
import { Samples } from './Samples'

// The console's classes, and the phone's that have a sample.
registerAll([...classes, BiometricsCard, CSSHeightSquare, Calendar, ProgressBar, Geo, MobileServices, Samples])
start(['message-boxes'])
