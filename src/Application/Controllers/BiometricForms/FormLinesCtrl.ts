/*
 * Sets up the screen on which staff read one screening form and fill it in. `useCase` gets two
 * callbacks: `show` puts the member's earlier results into the history grid, and `entries` checks
 * the form and reduces it to the values that are passed on.
 */
import { useCase } from '#app/Controllers/Workstation/useCase'
import { asDay, asNumber } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import { escapeHTML } from '#app/Utility/texts'
import { complaintAboutForm, type BiometricFormLine, type EmployeeBiometricForm, type RecordedBiometric } from '#contract/BiometricForms'
import { isBlank } from '#contract/rows'
import { dayjs, serverDay } from '#framework/dates'
import { service } from '#framework/modules'

/** The member's day can be a day ahead of the reader's. */
const lastDay = () => serverDay(dayjs().add(1, 'day'))

/** Staff read a member's screening form, and type in its values. */
export default function FormLinesCtrl() {
  const HistoryGrid = screenGrid<RecordedBiometric>(
    [
      { field: 'ScreeningDate', headerName: 'Date', ...asDay, sort: 'desc' },
      { field: 'Name', headerName: 'Measure', minWidth: 140 },
      { field: 'Value', ...asNumber, width: 80 },
    ],
    { pagination: false, rowHeight: 28, headerHeight: 28 },
  )
  const review = useCase('EmployeeBiometricForm', {
    permission: 'kestrova-workstation-docs',
    show: ({ History }) => HistoryGrid.setRows(History),
    entries,
  })

  return {
    review,
    HistoryGrid,
    lastDay,
    currentHelpPanelIDs: 'biometric-form-instructions-internal',
    // This is a toggle: the first call empties the value and marks the line as not in the
    // document, and a second call takes the mark off again but leaves the value null.
    clearField: (line: BiometricFormLine) => Object.assign(line, { Value: null, NotInDocument: !line.NotInDocument }),
  }
}

/**
 * A complaint ends in an alert and a result of undefined, so entries come back only for a form
 * that has none.
 */
function entries({ ScreeningDate, BiometricFormLines: formLines }: EmployeeBiometricForm) {
  const complaint = complaintAboutForm(ScreeningDate, formLines, lastDay())
  if (complaint) return void service('UI').ShowAlert(escapeHTML(complaint))
  const BiometricFormLines = formLines.map(({ BiometricTypeID, Value, NotInDocument }) => ({
    BiometricTypeID,
    Value: isBlank(Value) ? null : Value,
    NotInDocument,
  }))
  return { ScreeningDate, BiometricFormLines }
}
