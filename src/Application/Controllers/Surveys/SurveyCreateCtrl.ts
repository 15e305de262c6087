/*
 * Runs the launch wizard around a survey editor that works on a copy. A chosen template, or an id
 * from the screen's parameters, goes through `startFrom`, which loads it into the editor and turns
 * to step 2. `onNext` then leads on while the form is valid, and at step 5 it hands over to
 * `launch`, which stores the copy and leaves for the new survey. The template list loads on its
 * own and shares only `screen` with the rest.
 */
import { reactive } from 'vue'
import { passesFilter, type TemplateFilter, type TemplateSelectorOptions } from '#app/Directives/TemplateSelector/templates'
import { onContext } from '#app/Services/Menu/onContext'
import { notLoaded } from '#app/Services/UIKit/maskedCall'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { EditableSurvey, SurveyTemplate } from '#contract/SurveyEditing'
import { on } from '#framework/events'
import { useLeave } from '#framework/leave'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { createSurveyEditor } from './editor'
import { openSurveyScreen, routes } from './routes'

/** Launches a copy of a template in five steps, or of a survey that is to run again. */
export default function SurveyCreateCtrl() {
  const leave = useLeave()
  const { survey, surveyIDLong } = stateParams<{ survey: EditableSurvey | null; surveyIDLong: string | null }>()
  const kind = navigation.current.name === routes.myhealth.create ? 'myhealth' : 'survey'
  const editor = createSurveyEditor({ variant: 'wizard', onFailure: notLoaded })
  // Evaluated when it is called, not at setup: without `RootData.Constants` it would throw, so a
  // load has to wait until the context is there.
  const surveyTemplateParams = () => ({ type: root.RootData!.Constants!.Survey[kind === 'myhealth' ? 'TypeMyHealth' : 'TypeSurvey'] })
  const list: Load = useLoad('Surveys\\SurveyTemplates', {
    params: surveyTemplateParams,
    cacheSeconds: 600,
    show: ({ Templates, Tags }) => Object.assign(screen, { templates: Templates, tags: Tags }),
  })
  const SurveyEditTemplate = (id: string) => openSurveyScreen(kind, 'edit', { surveyIDLong: id })
  const templateSelectorOptions: TemplateSelectorOptions<SurveyTemplate> = {
    tags: 'SurveyTags',
    longID: 'SurveyIDLong',
    // A template whose `SurveyID` is missing or 0 gets neither this button nor the setup button.
    showEditButtonIf: ({ SurveyID }) => root.ShowKestrovaAdminTools && SurveyID,
    showDurationIf: () => false,
    showSetupButtonIf: ({ SurveyID }) => SurveyID,
    editTemplate: SurveyEditTemplate,
    filterTemplates: (template): boolean => passesFilter(template, template.SurveyTags, screen.templateFilterParams),
  }
  const screen = reactive({
    pagestep: 1,
    template: undefined as SurveyTemplate | undefined,
    previewedTemplate: null as SurveyTemplate | null,
    templateFilterParams: { searchTerm: '', themes: [] } as TemplateFilter,
    title: kind === 'myhealth' ? 'Health Assessment' : 'Survey',
    editor,
    list,
    templates: undefined as SurveyTemplate[] | undefined,
    tags: [] as string[],
    templateSelectorOptions,
    ChooseTemplate,
    onNext,
    onBack: (): void => void screen.pagestep--,
  })

  onContext(() => void list.load())
  // Staff may have edited a template meanwhile.
  on('surveysChanged', () => void list.refresh())
  // A survey that is handed over goes straight into the editor and leaves the wizard at step 1,
  // while an id is fetched first and then moves on to step 2.
  if (survey) editor.show(survey)
  if (surveyIDLong) void startFrom(surveyIDLong)
  return screen

  async function ChooseTemplate(template: SurveyTemplate): Promise<void> {
    // Who only looked back at the templates goes on with what they have made of theirs.
    if (template.SurveyID === screen.template?.SurveyID && editor.isEdited()) screen.pagestep = 2
    else await startFrom(template.SurveyIDLong, template)
  }

  async function startFrom(id: string, template?: SurveyTemplate): Promise<void> {
    // The step turns only if the load succeeds, so after a failure the former template and step
    // remain. Called without a template it sets `template` to undefined, and `launch` then passes
    // no old `SurveyID`.
    if (await editor.fetchSurvey(id)) Object.assign(screen, { template, pagestep: 2 })
  }

  async function onNext(thenEdit = false): Promise<void> {
    if (screen.pagestep === 5) return launch(thenEdit ? 'edit' : 'single')
    // With no survey in the editor `validator.dates` is false, so Next can't leave step 1 before
    // something is loaded.
    if (editor.validForm) screen.pagestep++
  }

  async function launch(next: 'edit' | 'single'): Promise<void> {
    // `store` gives undefined when a question is declined or the save fails, and the wizard then
    // stays at step 5 with its input. The route below follows the type of the stored survey, not
    // `kind`.
    const launched = await editor.store(true, screen.template?.Survey.SurveyID)
    // Neither this kept screen nor its place in the history may offer the same launch again.
    if (launched) await leave(routes[launched.SurveyType.Type][next], { surveyIDLong: launched.SurveyIDLong })
  }
}
