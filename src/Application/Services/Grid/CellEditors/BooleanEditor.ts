import { ChoiceList } from './ChoiceList'
import type { EditorParams } from './types'

/** Offers what the cells of its column show, such as "Yes" and "No", and gives "true" or "false". */
export default class BooleanEditor extends ChoiceList {
  override init(params: EditorParams & { defaultValue?: boolean | number }) {
    super.init(params)
    const { value, defaultValue, formatValue } = params
    const isSet = [true, false, 'true', 'false'].includes(value as string)
    const chosen = isSet ? String(value) : String(defaultValue === true || defaultValue === 1)
    this.fill(
      [true, false].map((each) => ({ id: String(each), label: String(formatValue(each)) })),
      chosen,
    )
  }
}
