/*
 * Builds the grid of the board, with the highest votes on top and a detail row under each request
 * that has a description. It gets no data source: the controller hands it rows with `setRows`.
 * Clicking a title or status opens and closes the detail, and the last column has a group cell for
 * it.
 */
import type { WishlistItem } from '#contract/Wishlist'
import { KestrovaTable } from '#app/Services/Grid/Grid/KestrovaTable'
import type { CellParams } from '#app/Services/Grid/Grid/types'
import { isEmpty } from '#app/Utility/records'
import { titleCase } from '#app/Utility/texts'

const statusColors: Record<string, string> = { accepted: '#8a6d3b', rejected: '#a94442', completed: '#3c763d' }

/**
 * The keys are matched as written: "rejected" gives #a94442, while an unlisted status takes the
 * surrounding text colour.
 */
export const colorOf = ({ Status }: WishlistItem) => statusColors[Status] ?? 'inherit'

/**
 * Does nothing on a row that is no group.
 */
const toggleDetail = ({ place }: CellParams<WishlistItem>) => void (place.group && place.setExpanded(!place.expanded))

export const createWishlistGrid = () =>
  new KestrovaTable<WishlistItem>(
    'readonlyfrontend',
    [
      { headerName: 'Votes', field: 'TotalVoteValue', width: 75, minWidth: 74, sortable: true, sort: 'desc' },
      {
        headerName: 'Title',
        field: 'Title',
        width: Environment.purpose === 'mobile' ? 200 : 400,
        minWidth: 64,
        onCellClicked: toggleDetail,
      },
      {
        headerName: 'Status',
        field: 'Status',
        width: 100,
        minWidth: 92,
        // A missing status shows as empty text.
        valueFormatter: ({ data }) => titleCase(data.Status ?? ''),
        cellStyle: ({ data }) => ({ color: colorOf(data) }),
        onCellClicked: toggleDetail,
      },
      {
        headerName: '',
        colId: 'Detail',
        width: 50,
        minWidth: 44,
        cellRenderer: 'groupCell',
        valueGetter: ({ data }) => `Details of ${data.Title}`,
      },
    ],
    null,
    {
      pagination: false,
      paginationAutoPageSize: false,
      suppressCellFocus: true,
      defaultColDef: { suppressMovable: true, suppressMenu: true },
      // Room for two lines of a title, on the phone for three.
      rowHeight: Environment.purpose === 'mobile' ? 66 : 50,
      detailRowHeight: 140,
      masterID: ({ WishlistItemID }) => WishlistItemID,
      // A request with an empty description gets no detail row.
      isRowMaster: ({ DescriptionHTML }) => !isEmpty(DescriptionHTML),
      noRowsMessage: 'No requests found.',
    },
  ).gridOptions
