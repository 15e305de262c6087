/** One entry of a `select-field` or a `radio-field`. */
export interface Choice<Value> {
  label: string
  value: Value
  /** In a `select-field`: the heading that it stands under, and whether it stands out. */
  group?: string
  isMarked?: boolean
}

/** The words for true and for false. */
export const eitherOf = (yes: string, no: string): Choice<boolean>[] => [
  { label: yes, value: true },
  { label: no, value: false },
]

export const yesOrNo = eitherOf('Yes', 'No')

/** For `InviteOnly`. */
export const whoIsInvited: Choice<boolean>[] = [
  { label: 'Invite Everyone', value: false },
  { label: 'Invite Specific People', value: true },
]

/** Records as choices: one member is stored, another one shown, or the stored one where that is missing. */
export const choicesOf = <Row, Key extends keyof Row>(rows: readonly Row[] | undefined, value: Key, label: keyof Row): Choice<Row[Key]>[] =>
  (rows ?? []).map((row) => ({ label: String(row[label] ?? row[value] ?? ''), value: row[value] }))

/** Names that are stored as they are shown. */
export const choicesAmong = (names: readonly string[] = []): Choice<string>[] => names.map((name) => ({ label: name, value: name }))

export const enabledOrDisabled = (name: string) => eitherOf(`${name} Enabled`, `${name} Disabled`)
