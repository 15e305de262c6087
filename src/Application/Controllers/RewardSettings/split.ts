import type { PayoutShare, RewardSettings } from '#contract/RewardSettings'

export interface Entry extends PayoutShare {
  FulfillmentTypeID: number
  Type?: string
  /** Only charities are ticked one by one. */
  checked?: boolean
}

export interface TypeState {
  checked: boolean
  isCharity: boolean
  /** By DisbursementTypeID. */
  pref: Record<number, Entry>
}

/** By FulfillmentTypeID. Whole numbers as keys come in ascending order, and that is the order in which all rules visit them. */
export type Split = Record<number, TypeState>

/** `type` is a FulfillmentTypeID, `entry` a DisbursementTypeID within it. */
export type Change =
  | { kind: 'tickType'; type: number; checked: boolean }
  | { kind: 'tickCharity'; type: number; entry: number; checked: boolean }
  | { kind: 'plus' | 'minus'; type: number; entry: number }
  /** What a member types counts from 1 to 100; `set` takes any whole share. */
  | { kind: 'typed' | 'set'; type: number; entry: number; value: number }

const firstShare = 20
const step = 5
const rounds = 10

export function splitOf({ fulfillPrefs, empPayPrefs, charities = [] }: RewardSettings, charityTypeID: number | undefined): Split {
  return Object.fromEntries(
    fulfillPrefs.map((choice) => {
      const isCharity = Number(choice.FulfillmentTypeID) === charityTypeID
      const saved = empPayPrefs.filter((each) => Number(each.FulfillmentTypeID) === Number(choice.FulfillmentTypeID))
      const offered = isCharity ? charities : saved.length ? [] : [choice]
      const entries = [
        ...offered.map((each) => ({ ...each, DistributionPercentage: 0, checked: false })),
        ...saved.map((each) => ({ ...each, DistributionPercentage: Number(each.DistributionPercentage), checked: isCharity })),
      ]
      return [
        choice.FulfillmentTypeID,
        { checked: saved.length > 0, isCharity, pref: Object.fromEntries(entries.map((each) => [each.DisbursementTypeID, each])) },
      ]
    }),
  )
}

export const entriesOf = (state: TypeState) => Object.values(state.pref)
export const countedOf = (state: TypeState) => entriesOf(state).filter((entry) => state.checked && (!state.isCharity || entry.checked))
export const counted = (split: Split) => Object.values(split).flatMap(countedOf)
const sharesOf = (entries: PayoutShare[]) =>
  entries.map(({ DisbursementTypeID, DistributionPercentage }) => ({ DisbursementTypeID, DistributionPercentage }))

/** What the counted entries lack of 100. */
const lackOf = (split: Split) => counted(split).reduce((lack, entry) => lack - entry.DistributionPercentage, 100)

/** The split after one thing that the member did. What is ticked then sums to 100. */
export function changed(before: Split, change: Change): Split {
  const split = structuredClone(before)
  const state = split[change.type]!
  if (change.kind === 'tickType') {
    tickType(split, state, change.checked)
    return split
  }

  const entry = state.pref[change.entry]!
  const share = entry.DistributionPercentage
  if (change.kind === 'tickCharity') tickCharity(split, entry, change.checked)
  else if (change.kind === 'typed') give(split, entry, change.value >= 1 && change.value <= 100 ? Math.round(change.value) : 1)
  else if (change.kind === 'set') give(split, entry, change.value)
  else if (change.kind === 'plus') give(split, entry, share + step > 100 - step ? 100 : share + step)
  else if (share - step >= step) give(split, entry, share - step)
  else if (state.isCharity) tickCharity(split, entry, false)
  else tickType(split, state, false)
  return split
}

function tickType(split: Split, state: TypeState, checked: boolean) {
  state.checked = checked
  if (!checked) for (const entry of entriesOf(state)) entry.checked = false
  for (const entry of entriesOf(state)) give(split, entry, checked ? firstShare : 0)
}

function tickCharity(split: Split, charity: Entry, checked: boolean) {
  charity.checked = checked
  give(split, charity, checked ? firstShare : 0)
}

function give(split: Split, entry: Entry, share: number) {
  entry.DistributionPercentage = share
  if (share === 100) giveAll(split, entry)
  else rebalance(split, entry)
}

/** Its own type stays ticked, and so does that of the charities. */
function giveAll(split: Split, entry: Entry) {
  for (const state of Object.values(split)) {
    if (!state.isCharity) state.checked = entriesOf(state).includes(entry)
    for (const other of entriesOf(state)) if (other !== entry) Object.assign(other, { DistributionPercentage: 0, checked: false })
  }
}

/** The others make up the difference; what they can't is spread over all, and the rest goes back to the entry that was changed. */
function rebalance(split: Split, changedEntry: Entry) {
  const entries = counted(split)
  const others = entries.filter((each) => each !== changedEntry)
  const repeat = (pass: (lack: number) => void) => {
    for (let round = 0; round < rounds && lackOf(split); round++) pass(lackOf(split))
  }
  if (entries.length > 1) repeat((lack) => passOn(others, lack))
  if (entries.length > 0) repeat((lack) => spread(entries, lack))
  if (lackOf(split) < 0) changedEntry.DistributionPercentage += lackOf(split)
}

/** The first takes as much as it can without falling below 1, the next what remains. */
function passOn(entries: Entry[], lack: number) {
  for (const entry of entries) {
    if (!lack) return
    const gain = Math.max(lack, 1 - entry.DistributionPercentage)
    entry.DistributionPercentage += gain
    lack -= gain
  }
}

/** Each takes an equal part, but the second to last all that is open at its turn. */
function spread(entries: Entry[], lack: number) {
  const part = Math.round(lack / entries.length)
  entries.forEach((entry, index) => {
    const gain = index === entries.length - 2 ? lack - index * part : part
    entry.DistributionPercentage = Math.max(1, entry.DistributionPercentage + gain)
  })
}

/** A split that nobody changed goes back as it came, with the choices that have no place on the screen. */
export function listToSave(split: Split, loaded: Split, saved: PayoutShare[]) {
  const [now, before] = [sharesOf(counted(split)), sharesOf(counted(loaded))]
  // Charities may be ticked, and none of them chosen.
  const isEmptied = !now.length && Object.values(split).some(({ checked }) => checked)
  return JSON.stringify(now) === JSON.stringify(before) && !isEmptied ? sharesOf(saved) : now
}
