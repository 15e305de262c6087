/*
 * Shows, hides and shows again a kept screen that uses `renewContextAtReturn`, and reads which
 * organisation `root.RootData` holds afterwards. The context starts as that of member 1, and each
 * return gets one prepared reply from the mocked `UnifyAPI`.
 */
import { expect, test, vi } from 'vitest'
import { createApp, defineComponent, h, KeepAlive, nextTick, ref } from 'vue'
import type { RootData } from '#contract/Menu'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import { renewContextAtReturn } from './renewContextAtReturn'

test("a return brings a colleague's changes, but nobody else whom another window acts for meanwhile", async () => {
  const context = (EmployeeID: number, Organization: string) => ({ Individual: { EmployeeID }, Organization: { Organization } }) as RootData
  const Request = vi.fn<() => Promise<unknown>>()
  provideService('UnifyAPI', { Request, ClearCachedData() {} } as never)
  provideService('UI', {} as never)
  root.RootData = context(1, 'Brightwater')

  const screen = defineComponent(() => {
    renewContextAtReturn()
    return () => null
  })
  const isShown = ref(true)
  createApp(() => h(KeepAlive, () => (isShown.value ? h(screen) : null))).mount(document.createElement('div'))

  async function returnTo(payload: RootData) {
    // Has to be ready before the screen returns, since the return itself sends the request.
    Request.mockResolvedValueOnce({ success: true, payload })
    isShown.value = false
    await nextTick()
    isShown.value = true
    await new Promise((resolve) => setTimeout(resolve))
    return root.RootData?.Organization?.Organization
  }
  // A reply for member 2 leaves the context of member 1 in place; the next one, for member 1,
  // replaces it.
  expect(await returnTo(context(2, 'Harbor'))).toBe('Brightwater')
  expect(await returnTo(context(1, 'Brightwater Foods'))).toBe('Brightwater Foods')
})
