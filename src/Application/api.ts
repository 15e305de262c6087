/*
 * Registers the classes together with `Api`, then starts the app with two parts beside it.
 */
import '#framework/environment'
import classes from 'virtual:classes'
import { registerAll } from '#framework/components'
import { Api } from './Apps/Api'
import { start } from './start'

registerAll([...classes, Api])
start(['help-dialogs', 'message-boxes'])
