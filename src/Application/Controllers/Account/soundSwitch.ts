import { reactive } from 'vue'

const shown = (state: string) =>
  state === 'false' ? { state, readableState: 'on', buttonText: 'Turn Off' } : { state, readableState: 'off', buttonText: 'Turn On' }

/** Whether the app plays sounds, kept for everybody who uses this phone; only the text "false" under the key means yes. */
export function soundSwitch() {
  const soundsMuted = reactive(shown('false'))
  const { LocalStorage } = Kestrova
  void LocalStorage.getItem('SoundsMuted').then((stored) => Object.assign(soundsMuted, shown(stored ?? 'false')))

  function ChangeMuteSetting() {
    Object.assign(soundsMuted, shown(soundsMuted.state === 'false' ? 'true' : 'false'))
    void LocalStorage.setItem('SoundsMuted', soundsMuted.state)
  }

  return { soundsMuted, ChangeMuteSetting }
}
