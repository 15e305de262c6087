/*
 * Edits one health tag, whose criteria can be put together by clicks as well as typed. The builder
 * writes into the record of the editor's own form, so an inserted reference is part of what that
 * form holds.
 */
import { computed } from 'vue'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { asKey } from '#app/Services/Grid/columnKinds'
import { readonlyGrid } from '#app/Services/Grid/grids'
import { root } from '#framework/root'
import { useCriteriaBuilder } from './criteriaBuilder'

export default function HealthTagItemCtrl() {
  const editor = useEditor('HealthTag', {
    // The first failing check gives the message, and false means no complaint. The ranks 2.5 and 6
    // fail, and so does the text '3', because Number.isInteger accepts numbers only.
    complaint: ({ Name, ValueRank }) =>
      (!Name?.trim() && 'A health tag needs a name.') ||
      (!(Number.isInteger(ValueRank) && ValueRank >= 0 && ValueRank <= 5) && 'The value rank must be a whole number from 0 to 5.'),
    changes: ['recommendationsChanged'],
  })
  const builder = useCriteriaBuilder(editor.form)

  return {
    editor,
    builder,
    PrimaryPillars: computed(() => root.RootData?.Constants?.HealthTag.PrimaryPillars),
    // A field called Age goes in as "individual.Age", at the cursor of the criteria text.
    addIndividualField: (name: string) => builder.refer('individual', name),
    QuestionsGrid: readonlyGrid(
      'CRUD\\AssessmentQuestions',
      [
        { field: 'SurveyQuestionID', headerName: 'ID', ...asKey },
        { field: 'Question', minWidth: 300 },
        { field: 'Answers', minWidth: 240 },
        { field: 'Survey', headerName: 'Assessment', minWidth: 200 },
      ],
      { onRowClicked: ({ data }) => builder.refer('question', data.SurveyQuestionID) },
    ),
  }
}
