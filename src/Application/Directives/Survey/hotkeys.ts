import { onScopeDispose } from 'vue'
import { optionsOf } from '#contract/questions'
import { root } from '#framework/root'
import { afterPress, choicesOf, isChosen, specialChoicesOf } from '../SurveyPage/choices'
import type { SurveyRun } from './run'

export const shortcuts: [key: string, description: string][] = [
  ...[1, 2, 3, 4, 5, 6, 7, 8, 9, 10].map((number): [string, string] => [String(number % 10), `Select answer marked with "${number}"`]),
  ['Y', 'For Yes/No questions: Answer "Yes"'],
  ['N', 'For Yes/No questions: Answer "No"'],
  ['T', 'For True/False questions: Answer "True"'],
  ['F', 'For True/False questions: Answer "False"'],
  ['P', 'No Response'],
  ['X', "I Don't Know"],
  ['←', 'Back'],
  ['→', 'Continue'],
]

export const hasHotkeys = () => Environment.purpose !== 'mobile' && !root.isWorkstation

/** Does what a key stands for; false when it stands for nothing on this page. */
export function pressKey(run: SurveyRun, pressed: string) {
  const step = { ArrowLeft: run.previousPage, ArrowRight: run.nextPage }[pressed]
  step?.()
  const question = run.onlyQuestion
  if (step || !question || question.IsDisabled) return !!step

  const key = pressed === '0' ? '10' : pressed.toUpperCase()
  const answer = run.form.model[question.SurveyQuestionID]
  const special = specialChoicesOf(question).find((each) => each.key === key)
  const choice = optionsOf(question).length > 9 ? undefined : choicesOf(question).find((each) => each.key === key)
  if (special) run.answer(question, answer === special.value ? undefined : special.value)
  else if (!choice) return false
  else if (question.Type !== 'multicheck' && isChosen(answer, choice.value)) run.nextPage()
  else run.answer(question, afterPress(question, answer, choice.value))
  return true
}

type Place = () => HTMLElement | null

/** Where the runners on the page stand, the latest last. */
const places = new Set<Place>()

/** The runner that the keys are meant for: in view and not under a dialog; of several the one in use, else the latest. */
function listening() {
  const dialog = document.querySelector('dialog[open]') ?? [...document.querySelectorAll('.q-dialog')].at(-1)
  const open = [...places].flatMap((place) => place() ?? []).filter((each) => each.offsetParent && (!dialog || dialog.contains(each)))
  return open.find((each) => each.contains(document.activeElement)) ?? open.at(-1)
}

/** Binds the shortcuts for the life of the runner. */
export function setUpHotkeys(place: Place, run: () => SurveyRun | undefined) {
  if (!hasHotkeys()) return
  places.add(place)
  document.addEventListener('keydown', onKey)
  onScopeDispose(() => {
    places.delete(place)
    document.removeEventListener('keydown', onKey)
  })

  function onKey(event: KeyboardEvent) {
    const isTyping = (event.target as Element).closest?.('input, textarea, select, [contenteditable], .q-menu')
    if (isTyping || event.ctrlKey || event.metaKey || event.altKey || event.shiftKey || event.repeat || event.defaultPrevented) return
    const running = run()
    if (running && listening() === place() && pressKey(running, event.key)) event.preventDefault()
  }
}
