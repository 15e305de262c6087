/*
 * Offers the column's entries as options and finds the one for the cell's value, which may be an
 * entry, an id or a label.
 */
import { isBlank } from '#contract/rows'
import { ChoiceList } from './ChoiceList'
import type { EditorParams } from './types'

type Entry = Record<string, unknown>
type Params = EditorParams & { values: Entry[]; dataVal: string; dataLabel: string; allowEmpty?: boolean }

export default class InCellSelectEditor extends ChoiceList {
  override init(params: Params) {
    super.init(params)
    const { values, dataVal, dataLabel, allowEmpty, value } = params
    const options = values.map((entry) => ({ id: String(entry[dataVal]), label: String(entry[dataLabel] ?? '') }))
    const wanted = String(isEntry(value) ? value[dataVal] : value)
    // Ids are compared as text, so 2 finds '2'; among several matches the last wins. A blank value
    // picks the empty option, if there is one.
    const chosen = isBlank(value) ? '' : options.findLast(({ id, label }) => id === wanted || label === value)?.id
    this.fill(allowEmpty ? [{ id: '', label: '' }, ...options] : options, chosen)
  }
}

const isEntry = (value: unknown): value is Entry => typeof value === 'object' && value !== null
