/*
 * Registers the classes with `Mobile`, installs the page globals and only then starts the app.
 * Each part beside it comes with a condition.
 */
import '#framework/environment'
import classes from 'virtual:classes'
import { registerAll } from '#framework/components'
import { root } from '#framework/root'
import { Mobile } from './Apps/Mobile'
import { helpDialogs } from './Directives/HelpIcon/showHelp'
import { installPageGlobals } from './page-globals/install'
import { start } from './start'

registerAll([...classes, Mobile])
installPageGlobals()

// The sign-in needs none of these, unless somebody asks for help there.
const hasMember = () => root.RootData?.Individual
// Help dialogs also count as needed without a member, once one is listed or the help modal shows.
start([
  ['floating-buttons', hasMember],
  ['help-dialogs', () => hasMember() || helpDialogs.length || root.modalhelp?.shown],
  ['barcode-scanner-overlay', hasMember],
])
