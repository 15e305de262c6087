/*
 * Answers questions about the connection from Capacitor's Network plugin and splits its one status
 * event into offline and online.
 */
import { Network } from '@capacitor/network'
import type { Network as NetworkFacility } from '../network'

/**
 * The listener runs for each matching event; nothing checks that the state differs from the one
 * before.
 */
const on = (connected: boolean, listener: () => void) =>
  void Network.addListener('networkStatusChange', (status) => status.connected === connected && listener())

const network: NetworkFacility = {
  isConnected: async () => (await Network.getStatus()).connectionType !== 'none',
  connectionType: async () => (await Network.getStatus()).connectionType,
  onOffline: (listener) => on(false, listener),
  onOnline: (listener) => on(true, listener),
}
export default network
