/*
 * Runs a wizard of five steps that ends in launching a challenge. `start` loads either the
 * templates or the finished challenge, and `begin` then sets the challenge to edit together with a
 * copy in `started`. Comparing those two tells whether somebody has made entries, which protects
 * them from a later reload. `onNext` and `onBack` move through the steps, and `ChallengeLaunch`
 * checks the record, sends it and leaves the screen.
 */
import { reactive, toRefs } from 'vue'
import type { TemplateSelectorOptions } from '#app/Directives/TemplateSelector/templates'
import { dateUtilities } from '#app/Services/DateUtilities/DateUtilities'
import { copyOf } from '#app/Services/Forms/changes'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { onContext } from '#app/Services/Menu/onContext'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { ChallengeTemplate, EditedChallenge } from '#contract/ChallengeEditing'
import { teamCreation } from '#contract/Challenges'
import { formatDate } from '#framework/dates'
import { useLeave } from '#framework/leave'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { dayPattern } from './editing/schedule'
import { isEdited, useEditing } from './editing/useEditing'
import { lastDayOf } from './phrases'
import { launchFaults, startAgain, startFrom } from './wizard/launch'
import { durationOf, passes, type ChallengeFilter } from './wizard/templates'

export type ChallengeWizard = ReturnType<typeof ChallengeCreateCtrl>

/**
 * `move` counts through these numbers, so they must stay consecutive and in the order in which the
 * steps are shown.
 */
export const steps = { template: 1, rules: 2, invitations: 3, teams: 4, preview: 5 }

/** Launches a challenge, from a template or as a finished one run again. */
export default function ChallengeCreateCtrl() {
  const { challengeIDLong, runAgain: isAsked } = stateParams<{ challengeIDLong: string; runAgain: boolean }>()
  // Both parameters are needed; if either is missing, the wizard starts from the templates.
  const runAgain = !!isAsked && !!challengeIDLong
  // `screen` is declared further down, so on a repeat run this function may only be called after
  // the setup has got that far. It gives the start date of the finished run, and undefined for a
  // launch from a template.
  const editing = useEditing((): string | undefined => (runAgain ? screen.template?.Challenge?.StartDate : undefined))
  const isInView = useInView()
  const leave = useLeave()
  const draft = createDraft()
  /** What was made of each template that has been tried. */
  const tried = new Map<ChallengeTemplate['ChallengeTemplateID'], EditedChallenge>()
  let started: EditedChallenge | undefined

  const start: Load = runAgain
    ? useLoad('Challenges\\ChallengeSingle', {
        params: () => ({ challengeIDLong, runAgain }),
        isShown: () => !!editing.challenge,
        show({ Challenge }) {
          // A reply that arrives after somebody has started editing is dropped, or it would
          // overwrite their entries.
          if (isEdited(editing.challenge, started)) return
          // The finished challenge is dressed as a template so that the later steps can treat both
          // cases alike. It has no long template id, so the launch sends null for that. It is set
          // before `begin`, so the earlier start date is known once the challenge is there.
          screen.template = { ChallengeTemplateID: false, ChallengeIDLong: challengeIDLong, IsBrivance: false, Challenge }
          begin(startAgain(Challenge))
        },
      })
    : useLoad('Challenges\\ChallengeTemplates', {
        cacheSeconds: 600,
        show({ Templates, Tags }) {
          // The duration is worked out once on loading, into new objects, and the loaded templates
          // stay as they came.
          screen.templates = Templates.map((template) => ({ ...template, Duration: durationOf(template) }))
          screen.tags = Tags
        },
      })

  const templateSelectorOptions: TemplateSelectorOptions<ChallengeTemplate> = {
    tags: 'ChallengeTags',
    longID: 'ChallengeIDLong',
    // This and the next two tests give truthy or falsy values, not strict booleans. A template
    // without a challenge gets no edit button, no duration and no setup button.
    showEditButtonIf: ({ ChallengeID }) => root.ShowKestrovaAdminTools && ChallengeID,
    showDurationIf: ({ ChallengeID, Duration }) => ChallengeID && Duration,
    showSetupButtonIf: ({ ChallengeID }) => ChallengeID,
    editTemplate: (challengeIDLong) => navigation.go('app.challenges.edit', { challengeIDLong }),
    filterTemplates: (template): boolean => passes(template, screen.templateFilterParams),
  }

  // `toRefs` keeps the fields of `editing` linked, so a challenge set by `begin` shows on the
  // screen at once. A repeat run opens on the rules, since it has no template to choose.
  const screen = reactive({
    ...toRefs(editing),
    runAgain,
    start,
    pagestep: runAgain ? steps.rules : steps.template,
    templates: undefined as ChallengeTemplate[] | undefined,
    tags: [] as string[],
    templateFilterParams: { searchTerm: '', themes: [], durations: [] } as ChallengeFilter,
    templateSelectorOptions,
    previewedTemplate: null as ChallengeTemplate | null,
    template: undefined as ChallengeTemplate | undefined,
    params: { action: 'browse-challenge' },

    // The preview is closed because the previewed template may no longer pass the changed filter.
    filterChanged: (): void => void (screen.previewedTemplate = null),
    ChooseTemplate,
    onNext,
    onBack,
    AddTeam: (): void => void teams().push({ teamName: `Team ${teams().length + 1}` }),
    // Two teams always remain: with three, one can be removed, and with two the call does nothing.
    RemoveTeam: (index: number): void => void (teams().length > 2 && teams().splice(index, 1)),
    GetChallengeStartFormattedDate: () => formatDate(dateOfAll(dateUtilities.EarliestDateInArray, 'StartDate'), dayPattern),
    // An end date goes through `lastDayOf` before it is shown, unlike a start date. With no end
    // date the text is empty.
    GetChallengeEndFormattedDate() {
      const end = dateOfAll(dateUtilities.LatestDateInArray, 'EndDate')
      return end ? formatDate(lastDayOf(end), dayPattern) : ''
    },
    ChallengeLaunch,
  })
  keepEntries(() => isEdited(editing.challenge, started))
  // What somebody has begun with stays, and else shows what is stored by now.
  onContext(() => void ((runAgain && isEdited(editing.challenge, started)) || start.load()))
  return screen

  // Call this only once a challenge with a list of teams is being edited, as both are taken for
  // granted.
  function teams() {
    return editing.challenge!.ChallengeTeams!
  }

  // Plans without a date on that side are skipped, since an empty array vanishes in `flatMap`. Of
  // three plans with one date missing, two dates go to `pick`. If none has a date, the challenge's
  // own general date is used.
  function dateOfAll(pick: (dates: string[]) => string | null | undefined, side: 'StartDate' | 'EndDate') {
    const dates = editing.challenge?.ChallengePlans.flatMap((plan) => plan[side] || []) ?? []
    return dates.length ? pick(dates) : editing.challenge?.[`${side}General`]
  }

  // The baseline is a copy, so that editing the challenge doesn't alter it too. `before` differs
  // from the challenge when a template is taken up again: earlier entries then still count as
  // edits.
  function begin(challenge: EditedChallenge, before = challenge) {
    started = copyOf(before)
    editing.challenge = challenge
  }

  /** The plans in the list of templates lack what the plan editor needs. */
  async function ChooseTemplate(template: ChallengeTemplate): Promise<void> {
    const { ChallengeTemplateID, ChallengeID, ChallengeIDLong, Challenge } = template
    // A template that carries no challenge offers nothing to start from, so choosing it does
    // nothing.
    if (!Challenge) return
    const options = { cacheSeconds: 600, onFailure: notLoaded, isWanted: isInView }
    // Only a template with a challenge id has full plans to fetch; for the others `startFrom` gets
    // undefined.
    const reply = ChallengeID ? await maskedCall('Challenges\\ChallengeSingle', { challengeIDLong: ChallengeIDLong }, options) : undefined
    const plans = reply?.success ? reply.payload?.Challenge.ChallengePlans : undefined
    // If the plans were needed but didn't arrive, the wizard stays where it is and keeps its
    // current challenge.
    if (ChallengeID && !plans) return

    // The challenge is copied because the same template may be chosen again and has to be
    // unchanged then.
    const before = startFrom(template, copyOf(Challenge), plans)
    const known = tried.get(ChallengeTemplateID)
    // A template tried before continues with its earlier entries, while the baseline is made
    // afresh from the template.
    begin(known ? startFrom(template, known, plans) : before, before)
    // The edited challenge itself is remembered, not a copy, so what is changed in it later is
    // there when somebody returns to this template. This has to follow `begin`, which sets it.
    tried.set(ChallengeTemplateID, editing.challenge!)
    Object.assign(screen, { template, pagestep: steps.rules })
  }

  function onNext(): void {
    const { InviteOnly, InviteeIDs } = editing.challenge!
    // The rules of a Brivance template aren't checked here.
    if (screen.pagestep === steps.rules && !screen.template!.IsBrivance && !editing.isChallengeValid()) return
    // A challenge by invitation only can't go on without at least one invitee; a missing list
    // counts as an empty one.
    if (screen.pagestep === steps.invitations && InviteOnly && !InviteeIDs?.length) return
    move(1)
  }

  function onBack(): void {
    // A repeat run has no template step to go back to, so going back from the rules leaves for the
    // list of challenges.
    if (runAgain && screen.pagestep === steps.rules) void navigation.go('app.challenges')
    else move(-1)
  }

  function move(by: number): void {
    screen.pagestep += by
    // Without teams, their step is passed over in the direction of travel: from 3 the wizard goes
    // on to 5, and from 5 back to 3.
    if (screen.pagestep === steps.teams && !editing.challenge!.IsTeam) screen.pagestep += by
  }

  async function ChallengeLaunch(gotoState?: 'edit'): Promise<void> {
    // The teams are split off first, since they are sent only if an administrator creates them;
    // otherwise the request leaves them out.
    const { ChallengeTeams, ...record } = editing.challenge!
    const faults = launchFaults(record)
    // Each fault gets its own alert, and nothing is sent while there is one.
    if (faults.length) return faults.forEach((fault) => service('UI').ShowAlert(fault))

    const { IsBrivance, ChallengeTemplateIDLong = null } = screen.template!
    const challenge = record.AllowTeamCreation === teamCreation.byAdmin ? { ...record, ChallengeTeams } : record
    const reply = await maskedCall(
      IsBrivance ? 'Challenges\\ChallengeMultiCreate' : 'Challenges\\ChallengeCreate',
      { challenge, templateIDLong: ChallengeTemplateIDLong, runAgain },
      { message: 'Launching Challenge...', draft, changes: ['challengesChanged'] },
    )
    // After a failed launch the wizard stays open with its entries.
    if (!reply?.success || !reply.payload) return
    // The id is taken from the reply, so a repeat run opens the new challenge and not the finished
    // one.
    const launched = { challengeIDLong: reply.payload.Challenge.ChallengeIDLong }
    await leave(gotoState === 'edit' ? 'app.challenges.edit' : 'app.challenge', launched)
  }
}
