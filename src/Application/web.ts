/*
 * Registers the classes together with `Web`, then starts the app with two parts beside it.
 */
import '#framework/environment'
import classes from 'virtual:classes'
import { registerAll } from '#framework/components'
import { Web } from './Apps/Web'
import { start } from './start'

registerAll([...classes, Web])
start(['help-dialogs', 'message-boxes'])
