import { inject, provide, reactive, type InjectionKey } from 'vue'
import type { CyberFilterControl } from '#app/Directives/CyberFilters/control'
import { createBase } from '#app/Services/Forms/base'
import { copyOf, isSame } from '#app/Services/Forms/changes'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { NotSaved, notSaved, orTold, readStep } from '#app/Services/Forms/steps'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { MemberListParams } from '#contract/Pickers'
import type { EditablePage, EditableQuestion, EditableSurvey, SentSurvey } from '#contract/SurveyEditing'
import type { Survey } from '#contract/Surveys'
import { onReturn } from '#framework/lifetime'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import {
  createNewSurveyQuestion,
  formatSurveyForSave,
  hasValidDates,
  lacksText,
  pageHasSurveyQuestions,
  pagesHiddenBy,
  pagesWithLostAnswers,
  pagesWithoutRule,
  shownQuestions,
  startInWords,
} from './editing'
import { openSurveyScreen, titleOf } from './routes'

interface Host {
  /** Which form of the fields is drawn. The wizard works on a copy. */
  variant: 'web' | 'wizard' | 'workstation'
  /** Loaded at once. */
  surveyIDLong?: string
  /** Said of a load without a reply, by a host that doesn't draw `surveyFail`. */
  onFailure?: string
  /** After each load and save. */
  onShown?(): void
}

export type SurveyEditor = ReturnType<typeof createSurveyEditor>
const provided: InjectionKey<SurveyEditor> = Symbol('survey editor')

/** For the forms inside an editor. They are drawn only while it has a survey. */
export const useSurveyEditor = () => inject(provided) as SurveyEditor & { surveySingle: EditableSurvey }

/** Who may not edit a survey gets the start page's part alone. */
const isWhole = (survey: Survey | EditableSurvey): survey is EditableSurvey => 'SurveyPages' in survey

/** Without what only says which panels and fields are open, and without questions that came and went between two saves. */
const contentOf = (survey: EditableSurvey) =>
  JSON.parse(
    JSON.stringify(survey, (name, value: unknown) => {
      if (name === 'SurveyQuestions') return (value as EditableQuestion[]).filter((each) => each.SurveyQuestionID || !each.IsDeleted)
      return typeof value === 'boolean' && ofTheView.includes(name) ? undefined : value
    }),
  ) as EditableSurvey
const ofTheView = ['isOpen', 'editTitle', 'editQuestion', 'scorable', 'notes']

/** As the fields show it. */
function asShown(survey: EditableSurvey): EditableSurvey {
  const shown = copyOf(survey)
  if (shown.EndDate === 'Invalid date') delete shown.EndDate
  // A save then writes it anew, and it follows the start.
  if (shown.DateDescription === startInWords(shown)) shown.DateDescription = ''
  return shown
}

/** Loads, checks and saves one survey, for the editor's screens, the wizard and the element `edit-survey`. */
export function createSurveyEditor({ variant, surveyIDLong = '', onFailure = '', onShown }: Host) {
  const ui = service('UI')
  const isCopy = variant === 'wizard'
  const draft = createDraft()
  const single: Load = useLoad('Surveys\\SurveySingle', {
    params: () => ({ surveyIDLong, ...(isCopy && { copyTemplate: true }) }),
    onFailure,
    show: (survey) => void (isShown(survey) || show(survey)),
  })
  const base = createBase<EditableSurvey>()

  const editor = reactive({
    variant,
    surveySingle: undefined as EditableSurvey | undefined,
    get surveyFail(): boolean {
      return single.failed || editor.isForeign
    },
    /** The server has sent the start page's part alone. */
    isForeign: false,
    validator: {
      get dates(): boolean {
        return !!editor.surveySingle && hasValidDates(editor.surveySingle)
      },
      pages: true,
      get questions(): boolean {
        return !(editor.surveySingle?.SurveyPages ?? []).flatMap((page) => shownQuestions(page.SurveyQuestions)).some(lacksText)
      },
    },
    get validForm(): boolean {
      return Object.values(editor.validator).every(Boolean)
    },
    get isQuiz(): boolean {
      return editor.surveySingle?.SurveyType.Type === 'quiz'
    },
    get showsInternals(): boolean {
      return variant === 'workstation' || !!root.ShowKestrovaAdminTools
    },
    get hasSubmissions(): boolean {
      return !!editor.surveySingle?.Submissions?.length || !!editor.surveySingle?.CompletedCount
    },
    params: undefined as MemberListParams | undefined,
    cyberFilterCtrl: {} as CyberFilterControl,
    isEdited,
    fetchSurvey,
    show,
    revert,
    store,
    SaveSurvey,
    createNewPage,
    movePages,
    removeSurveyPage,
    removeSurveyQuestion,
  })

  provide(provided, editor)
  keepEntries(isEdited)
  if (surveyIDLong) void fetchSurvey()
  // A kept editor holds on to what was typed; without that it shows what is stored by now.
  onReturn(() => surveyIDLong && !isEdited() && fetchSurvey())
  return editor

  function isEdited(): boolean {
    return !!editor.surveySingle && !isSame(contentOf(editor.surveySingle), base.loaded)
  }

  /** At a return nothing keeps one from typing until the reply is there. What nobody has changed stays as it is, with its open panels. */
  function isShown(stored: Survey | EditableSurvey): boolean {
    if (editor.isForeign || !base.loaded) return false
    if (isCopy) return isEdited() && stored.SurveyIDLong === base.loaded.SurveyIDLong
    const { ServerDate } = base.loaded
    return isEdited() || (isWhole(stored) && isSame({ ...contentOf(asShown(stored)), ServerDate }, base.loaded))
  }

  function fetchSurvey(id = surveyIDLong): Promise<boolean> {
    surveyIDLong = id
    return single.load()
  }

  function show(survey: Survey | EditableSurvey): void {
    editor.isForeign = !isWhole(survey)
    if (!isWhole(survey)) return
    const stored = asShown({ ...survey, ...(isCopy && { InviteeIDs: [], CompletedCount: 0 }) })
    // A copy may have been launched already, though the reply was lost.
    if (!isCopy || stored.SurveyIDLong !== base.loaded?.SurveyIDLong) draft.renew()
    base.open(stored)
    editor.surveySingle = stored
    editor.validator.pages = true
    LoadInvitees(stored)
    onShown?.()
  }

  function LoadInvitees({ SurveyIDLong, SurveyType }: EditableSurvey): void {
    editor.params = { action: 'browse-survey', type: SurveyType.Type, ...(!isCopy && { surveyIDLong: SurveyIDLong }) }
  }

  /** Drops what was typed. */
  function revert(): void {
    show(base.loaded!)
    editor.cyberFilterCtrl.refresh?.()
  }

  /** What a save sends: the survey as it is stored now, with what was changed here. A copy's ids are its model's, and must not go as its own. */
  async function toSend(): Promise<SentSurvey> {
    const cyberFilters = await editor.cyberFilterCtrl.rowsToSave?.()
    if (isCopy) {
      const copy = formatSurveyForSave(editor.surveySingle!)
      return { ...copy, TemplateIDLong: copy.SurveyIDLong, SurveyID: null, SurveyIDLong: null, cyberFilters }
    }
    const now = await readStep('Surveys\\SurveySingle', { surveyIDLong })
    if (!isWhole(now)) throw new NotSaved(notSaved)
    return { ...formatSurveyForSave(base.toSend(asShown(now), contentOf(editor.surveySingle!))), cyberFilters }
  }

  /** Gives the survey as the server has stored it. */
  async function store(forceSave: boolean, OldSurveyID?: number): Promise<EditableSurvey | undefined> {
    const open = pagesWithLostAnswers(base.loaded?.SurveyPages ?? [], editor.surveySingle?.SurveyPages ?? [])
    if (!(await mayShowToAll(open, 'can no longer be given', 'Changed Answers'))) return
    const survey = await orTold(toSend())
    if (!survey) return
    const { Type } = survey.SurveyType
    const title = titleOf(survey.SurveyType)
    const reply = await maskedCall(
      'Surveys\\SurveySave',
      { survey, OldSurveyID, forceSave, type: Type },
      { message: `Saving ${title}...`, draft, changes: ['surveysChanged'], quiet: true },
    )
    const saved = reply?.success ? reply.payload : undefined
    if (reply && !saved) ui.ShowAlert(`Sorry! There was a problem saving this ${title} ! ${reply.message ?? ''}`)
    if (saved && !isCopy) {
      show(saved)
      editor.cyberFilterCtrl.refresh?.()
    }
    return saved
  }

  async function SaveSurvey(force: boolean): Promise<void> {
    const saved = await store(force)
    if (!saved) return
    const { Type } = saved.SurveyType
    const title = titleOf(saved.SurveyType)
    if (await ui.Confirm(`${title} successfully saved. Would you like to view this ${title} ?`, `${title} Saved`))
      openSurveyScreen(Type, 'single', { surveyIDLong: saved.SurveyIDLong }, { reload: true })
  }

  function createNewPage(): void {
    const survey = editor.surveySingle!
    const page: EditablePage = { SurveyQuestions: [], isOpen: true }
    createNewSurveyQuestion(survey, page)
    survey.SurveyPages = [...(survey.SurveyPages ?? []), page]
    editor.validator.pages = true
  }

  /** Asks where people are spared pages for an answer that can't decide it any more. */
  async function mayShowToAll(names: string[], answer: string, title: string) {
    const pages = names.join(' and ')
    const question = `Whether somebody sees ${pages} depends on an answer that ${answer}. Everybody will then see ${pages}. Go on?`
    return !pages || ui.Confirm(question, title)
  }

  function mayRemove(questions: EditableQuestion[], title: string) {
    return mayShowToAll(pagesHiddenBy(editor.surveySingle!, questions), 'you are about to remove', title)
  }

  async function movePages(moved: EditablePage[]): Promise<void> {
    const survey = editor.surveySingle!
    const before = survey.SurveyPages!
    const known = pagesWithoutRule(before)
    survey.SurveyPages = moved
    const shown = survey.SurveyPages.filter(pageHasSurveyQuestions)
    const names = pagesWithoutRule(shown).flatMap((page) => (known.includes(page) ? [] : `Page ${shown.indexOf(page) + 1}`))
    // The page's grip gets the focus back, and the question returns it.
    await new Promise(requestAnimationFrame)
    if (!(await mayShowToAll(names, 'comes later in this order', 'Move Page'))) survey.SurveyPages = before
  }

  async function removeSurveyQuestion(question: EditableQuestion): Promise<void> {
    if (await mayRemove([question], 'Delete Question')) question.IsDeleted = true
  }

  async function removeSurveyPage(page: EditablePage): Promise<void> {
    const survey = editor.surveySingle!
    if (!(await mayRemove(shownQuestions(page.SurveyQuestions), 'Delete Page'))) return
    for (const question of page.SurveyQuestions) question.IsDeleted = true
    survey.SurveyPages = survey.SurveyPages!.filter(pageHasSurveyQuestions)
    editor.validator.pages = survey.SurveyPages.length > 0
  }
}
