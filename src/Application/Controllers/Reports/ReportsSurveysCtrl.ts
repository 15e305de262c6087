import { reactive } from 'vue'

/** The panel loads for itself. */
export default function ReportsSurveysCtrl() {
  return { control: reactive({}) }
}
