import '#framework/environment'
import classes from 'virtual:classes'
import { registerAll } from '#framework/components'
import { Mobile } from './Apps/Mobile'
import { installPageGlobals } from './page-globals/install'
import { start } from './start'

registerAll([...classes, Mobile])
installPageGlobals()
start(['floating-buttons', 'help-dialogs', 'barcode-scanner-overlay'])
