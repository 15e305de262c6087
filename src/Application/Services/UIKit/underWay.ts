import { sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { onDeactivated, onScopeDispose, reactive, ref, shallowReactive, watch } from 'vue'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { on } from '#framework/events'
import { forTheRun } from '#framework/lifetime'
import { root } from '#framework/root'
import type { Draft } from './draft'
import { outlasting } from './outlasting'

interface Unsent {
  name: string
  entries: unknown
  key?: string
}

const { underWay, unsent } = forTheRun(() => {
  const underWay = shallowReactive(new Set<string>())
  const unsent = new Set<Unsent>()
  on('contextBegins', () => {
    underWay.clear()
    unsent.clear()
  })
  return { underWay, unsent }
})

const fewMinutes = 5 * 60_000

/** The key of what was sent last from such a form, until it is known to be done. Whoever is unsure enters it again at once; later they mean another one. */
function keptKey(name: string) {
  // Whoever has the phone next can't read what was reported there.
  const place = `underWay${bytesToHex(sha1(utf8ToBytes(`${root.RootData?.Individual?.EmployeeID} ${name}`)))}`
  return {
    read() {
      const [key, since] = outlasting().getItem(place)?.split(' ') ?? []
      return Date.now() - Number(since) < fewMinutes ? key : undefined
    },
    write: (key: string) => outlasting().setItem(place, `${key} ${Date.now()}`),
    remove: () => outlasting().removeItem(place),
  }
}

/**
 * In a form's set-up, for what it sends, which outlasts it. To the next form of this name it is
 * - under way, until it is answered: whoever went back doesn't send it a second time.
 * - unsent, if it failed after its form was left: it waits for a form that has room for it.
 * - in doubt, if no reply has told what came of it: its key goes on with the `draft`, also after a restart, so that it is done once
 *   however often it is entered.
 */
export function useUnderWay<Entries = void>(name: string, draft?: Draft) {
  const beganHere = ref(false)
  const isRepeat = ref(false)
  let sent: string | undefined
  let isLeft = false
  onDeactivated(() => (beganHere.value = false))
  onScopeDispose(() => (isLeft = true))
  return reactive({
    get isOn(): boolean {
      return underWay.has(name)
    },
    /** It began before the member came here. */
    get isEarlier(): boolean {
      return underWay.has(name) && !beganHere.value
    },
    /** What this form sent last went under the key of an earlier try: the server does both once. */
    isRepeat,

    /** Gives what ends it, after a failure with what had been entered. */
    begin() {
      const lasts = noteContext()
      const kept = keptKey(name)
      const inDoubt = kept.read()
      if (inDoubt && ![...unsent].some(({ key }) => key === inDoubt)) draft?.renew(inDoubt)
      const key = draft?.key
      isRepeat.value = !!key && (key === sent || key === inDoubt)
      sent = key
      if (key) kept.write(key)
      underWay.add(name)
      beganHere.value = true
      return (entries?: Entries) => {
        // A key that is done with has been renewed.
        if (draft?.key !== key) kept.remove()
        else if (key) kept.write(key)
        if (!lasts()) return
        if (entries && isLeft) unsent.add({ name, entries, key: draft?.key === key ? key : undefined })
        underWay.delete(name)
      }
    },

    /** Offers what is unsent, now and whenever something has ended, until `take` says that it has taken it. */
    takeOver(take: (entries: Entries) => boolean) {
      const offer = () => {
        const waiting = [...unsent].find((each) => each.name === name)
        if (!waiting || !take(waiting.entries as Entries)) return
        unsent.delete(waiting)
        if (!waiting.key) return
        sent = waiting.key
        draft?.renew(sent)
        keptKey(name).write(sent)
      }
      watch(() => underWay.has(name), offer, { immediate: true })
    },
  })
}
