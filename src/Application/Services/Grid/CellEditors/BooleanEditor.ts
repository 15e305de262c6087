import { ChoiceList } from './ChoiceList'
import type { EditorParams } from './types'

export default class BooleanEditor extends ChoiceList {
  override init(params: EditorParams & { defaultValue?: boolean | number }) {
    super.init(params)
    const { value, defaultValue } = params
    const isSet = [true, false, 'true', 'false'].includes(value as string)
    const chosen = isSet ? String(value) : String(defaultValue === true || defaultValue === 1)
    this.fill(
      [
        { id: 'true', label: 'true' },
        { id: 'false', label: 'false' },
      ],
      chosen,
    )
  }
}
