/*
 * Puts the rows of a server call into a table. The table is made first, because the load's
 * callback writes into its gridOptions, and the load is returned beside the grid.
 */
import { asMoment } from '#app/Services/Grid/columnKinds'
import { KestrovaTable } from '#app/Services/Grid/Grid/KestrovaTable'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { SftpFile } from '#contract/CompanySettings'

/** The files in the organisation's SFTP home directory. */
export function FileExplorerCtrl() {
  const { gridOptions } = new KestrovaTable<SftpFile>('fileexplorer', [{ field: 'dateModified', headerName: 'Last Changed', ...asMoment }])
  const files = useLoad('CompanySettings\\Sftp\\GetFiles', { mask: false, quiet: true, show: (rows) => gridOptions.setRows(rows) })
  onContext(() => void files.load())
  return { fileExplorerGrid: gridOptions, files }
}
