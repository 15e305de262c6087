import { nextTick, reactive } from 'vue'
import type { AuthPayload, AuthSource, IdentityField } from '#contract/Auth'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import type { Individual } from '#contract/Menu'
import type { UnifyResponse } from '#contract/envelope'
import { reportOnly } from '#app/Services/MobileUnifyAPI/failures'
import type { ErrorHandler } from '#app/Services/MobileUnifyAPI/UnifyAPI'
import { createDraft } from '#app/Services/UIKit/draft'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { settings } from '#settings'

export type Step =
  | 'start'
  | 'identify'
  | 'identifyConfirm'
  | 'login'
  | 'signup'
  | 'signupCode'
  | 'resetCode'
  | 'changePassword'
  /** The identity provider's page stands in a frame (web). */
  | 'sso'
  /** One button leads to the provider, in place of "identify" (an organisation's page). */
  | 'slugsso'

/** What one person gives or is known by, and nobody after them may send. */
const nobody = () => ({
  email: '',
  uniqueid: '',
  password: '',
  confirmPassword: '',
  firstName: '',
  lastName: '',
  acceptTOS: false,
})

/** What the steps' fields hold. */
const emptyForm = () => ({
  ...nobody(),
  emailorid: '',
  featuresetCode: '',
  resetCode: '',
  /** At most one of the two texts is open. */
  tos: false,
  privacy: false,
  tosHTML: '',
  privacyHTML: '',
  /** The box is wide enough for a whole text. */
  fulltext: false,
})

const noSource: AuthSource = { Outbound: undefined }
const element = '#divAuthBox'

export const noAnswer = "We could not get an answer. Please check that you're connected to the internet and try again."

const asRefusal: ErrorHandler = (...failed) => reportOnly(...failed) ?? { success: false, message: noAnswer }

/** Sends what was typed in a step. A failure comes back as a refusal, so that the step stays as it is. */
export const sendTyped = <Name extends EndpointName>(endpoint: Name, params: ParamsOf<Name>) =>
  service('UnifyAPI').Request(endpoint, params, 0, 'POST', false, 0, asRefusal)

/** The state that all steps share, and how each of them talks to the server. */
export function createBox() {
  const values = reactive({
    authstep: 'start' as Step,
    firstStep: 'identify' as Step,
    /** The brand could not be fetched. */
    startFailed: false,
    /** The server's own text may be HTML. */
    errorMsg: '',
    authbox: emptyForm(),
    /** That of an organisation's own page. */
    slug: '',
    /** Set by a page that already knows whom it is for. */
    employeeIDLong: '',
    individual: undefined as Partial<Individual> | undefined,
    authSource: noSource,
    identityFields: undefined as IdentityField[] | undefined,
    orgName: '',
    employerImgURL: '',
    /** Where the reset code was sent. */
    resetEmail: '',
    /** Addresses of the brand's documents; each may have an additional one. */
    tos: '',
    tosAdd: '',
    privPol: '',
    privPolAdd: '',
    tosAdmin: '',
    tosAdminAdd: '',
    isKestrova: false,
    isDevDb: false,
    /** The end of a sign-on in the in-app browser has been seen. */
    processMobileHasStarted: false,
    /** The identity provider's page in the frame of the step "sso" (web). */
    ssoUrl: '',
    /** The invitation to the brand's phone app, and its button that opens the app (web). */
    showLightbox: false,
    showOpenApp: false,
  })
  const draft = createDraft()
  let sending = false

  /** Takes over whatever a reply tells; the source and the questions are always those of the latest one. */
  function setExtraScopes(payload: AuthPayload) {
    const { branding, Individual, AuthSource, employerImgURL, orgName, resetCode, resetEmail, identityFields, isDevDb } = payload
    if (branding) {
      root.branding = branding
      values.isKestrova = branding.Name === 'Kestrova'
      const documents = {
        tos: branding.TOSFilePath,
        tosAdd: branding.TOSFilePathAdditional,
        privPol: branding.PrivacyPolicyFilePath,
        privPolAdd: branding.PrivacyPolicyFilePathAdditional,
        tosAdmin: branding.TOSAdminFilePath,
        tosAdminAdd: branding.TOSAdminFilePathAdditional,
      }
      for (const [name, path] of Object.entries(documents)) if (path) values[name as keyof typeof documents] = settings.contentOrigin + path
    }
    if (Individual) values.individual = Individual
    if (employerImgURL) values.employerImgURL = employerImgURL
    if (orgName) values.orgName = orgName
    if (isDevDb) values.isDevDb = true
    if (resetCode) values.authbox.resetCode = resetCode
    if (resetEmail) values.authbox.emailorid = resetEmail
    values.authSource = AuthSource ?? noSource
    const answers = values.identityFields ?? []
    values.identityFields = identityFields?.map((field) => ({
      Value: answers.find(({ Name }) => Name === field.Name)?.Value ?? '',
      ...field,
    }))
  }

  function forgetMember() {
    draft.renew()
    values.individual = undefined
    values.identityFields = undefined
    Object.assign(values.authbox, nobody())
  }

  function toFirstStep() {
    values.errorMsg = ''
    forgetMember()
    values.authbox.featuresetCode = ''
    // The next person may work elsewhere.
    if (!values.slug) Object.assign(values, { orgName: '', employerImgURL: '' })
    values.authstep = values.firstStep
  }

  /**
   * Does one piece of work at a time, under the box's mask. The mask stays when the work answers "leaving", since the
   * app takes over; `release` lifts it should that fail.
   */
  async function masked(work: () => Promise<'leaving' | void>) {
    if (sending) return
    sending = true
    let leaving = false
    try {
      // The step may just have brought the box into view.
      await nextTick()
      service('UI').ShowMask(undefined, element)
      leaving = (await work()) === 'leaving'
    } finally {
      if (!leaving) release()
    }
  }

  function release() {
    sending = false
    service('UI').HideMask(element)
  }

  /** Like `masked`, for the operations that begin by clearing the step's message. */
  function submit(work: () => Promise<'leaving' | void>) {
    if (sending) return Promise.resolve()
    values.errorMsg = ''
    return masked(work)
  }

  /**
   * As `sendTyped`, for what can't be done twice and signs in. A browser whose connection breaks sends a call again by
   * itself. Who has changed the entries since reads that the first ones hold, and comes in as well.
   */
  async function sendOnce<Name extends EndpointName>(endpoint: Name, params: ParamsOf<Name>) {
    const reply = (await sendTyped(endpoint, { ...params, draftKey: draft.key })) as UnifyResponse<PayloadOf<Name>> | null | undefined
    if (reply?.success || reply?.AlreadyDone) draft.renew()
    if (!reply?.AlreadyDone) return reply
    await new Promise<void>((closed) => service('UI').ShowAlert(reply.message, undefined, closed))
    return { ...reply, success: true }
  }

  /** The step shows the server's message. A call without a reply has been told of already. */
  function showFailure<Name extends EndpointName>(reply: UnifyResponse<PayloadOf<Name>> | null | undefined) {
    values.errorMsg = reply?.message ?? ''
  }

  return { values, setExtraScopes, forgetMember, toFirstStep, masked, release, submit, sendOnce, showFailure }
}

export type Box = ReturnType<typeof createBox>
export type Values = Box['values']
