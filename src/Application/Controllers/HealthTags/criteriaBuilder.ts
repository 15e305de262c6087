import { nextTick, shallowReactive } from 'vue'
import type { Form } from '#app/Services/Forms/useForm'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { CriteriaLists, ReferenceKind } from '#contract/Criteria'

/** The text with a piece in the place of its selection, set apart by blanks, and the place behind that. */
function withPiece(text: string, piece: string, start = text.length, end = start) {
  const before = text.slice(0, start).replace(/\S$/, '$& ') + `${piece} `
  return { text: before + text.slice(end).replace(/^ /, ''), cursor: before.length }
}

/** Puts together the `Criteria` of a form's record. To the app they are only a text. */
export function useCriteriaBuilder(form: Pick<Form<{ Criteria: string }>, 'record'>) {
  const lists = useLoad('Workstation\\CriteriaLists', { mask: false, show: (loaded) => void (builder.names = loaded) })
  const builder = shallowReactive({
    form,
    lists,
    names: undefined as CriteriaLists | undefined,
    /** Keeps its cursor while the focus is elsewhere. */
    field: undefined as HTMLTextAreaElement | undefined,
    conjunct: add,
    parenthesis: add,
    refer: (kind: ReferenceKind, name: string | number) => void add(`${kind}.${name}`),
  })
  void lists.load()
  return builder

  async function add(piece: string): Promise<void> {
    const { field } = builder
    if (!form.record || !field) return
    const { text, cursor } = withPiece(field.value, piece, field.selectionStart, field.selectionEnd)
    form.record.Criteria = text
    await nextTick()
    field.setSelectionRange(cursor, cursor)
    field.focus({ preventScroll: true })
  }
}

export type CriteriaBuilder = ReturnType<typeof useCriteriaBuilder>
