import { reactive, watch } from 'vue'
import type { AuthPayload, ProgrammePitch } from '#contract/Auth'
import { fromWhen } from '#framework/fromWhen'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import type { Box } from '../Auth/box'
import AuthBoxCtrl from './AuthBoxCtrl'

/** The sign-in page of one user group. Its pitch and tabs stay that group's, whoever identifies in the box. */
export default function CustomLoginCtrl() {
  const { slug = '', ...query } = stateParams<Record<string, string>>()
  const screen = reactive({
    page: undefined as (AuthPayload & ProgrammePitch) | undefined,
    activetab: 0,
    rdy: fromWhen((): boolean => screen.activetab === 1),
    redirectToLogin() {
      const search = new URLSearchParams(query as Record<string, string>).toString()
      return navigation.goToPath(`/login${search && `?${search}`}`, { replace: true })
    },
  })

  const authBox = AuthBoxCtrl({
    introduce,
    // The brand's own sign-on would hide the page. Without a page, the general one takes over.
    signOnByBrand: () => !screen.page,
    offerApp() {},
  })

  // Somebody of another organisation has been in the box.
  watch(
    () => authBox.authstep === authBox.firstStep,
    (isFirst) => {
      if (!isFirst || !screen.page) return
      const { orgName, employerImgURL = '', branding } = screen.page
      Object.assign(authBox, { orgName, employerImgURL })
      root.branding = branding
    },
  )
  return screen

  async function introduce({ values }: Box) {
    const reply = await service('UnifyAPI').Request('Auth\\AuthCustomLogin', { slug })
    const page = reply?.success ? reply.payload : undefined
    if (!page) return reply
    if (!page.orgName) {
      void screen.redirectToLogin()
      return reply
    }
    Object.assign(screen, { page, activetab: page.AllowBenefit ? 0 : 1 })
    values.slug = slug
    if (page.AuthSource?.Outbound) {
      values.firstStep = 'slugsso'
      values.authbox.emailorid = ''
    }
    return reply
  }
}
