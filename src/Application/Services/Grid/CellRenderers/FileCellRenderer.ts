/*
 * Shows a name behind an icon that tells folders, tables, archives and other files apart.
 */
import { roundArchive, roundDescription, roundFolder, roundTableChart } from '@quasar/extras/material-icons-round'
import type { RowPlace } from '../Grid/types'
import { element, icon } from '../elements'

const kinds = new Map([
  ['xls', roundTableChart],
  ['xlsx', roundTableChart],
  ['csv', roundTableChart],
  ['pgp', roundArchive],
])

export default class FileCellRenderer {
  private gui!: HTMLElement

  init({ value, place }: { value: string; place: RowPlace<{ dateModified?: string }> }) {
    // A place without a record counts as a file.
    const isFolder = place.record && !place.record.dateModified
    // 'a.csv' gives 'csv'; without a dot lastIndexOf is -1, so the slice starts at 0 and keeps the
    // whole name.
    const extension = value.slice(value.lastIndexOf('.') + 1)
    this.gui = element('span', { className: 'grid-file' }, icon(isFolder ? roundFolder : (kinds.get(extension) ?? roundDescription)), value)
  }

  getGui() {
    return this.gui
  }
}
