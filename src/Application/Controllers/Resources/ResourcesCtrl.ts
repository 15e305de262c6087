import { onMounted, reactive } from 'vue'
import type { Resource } from '#contract/Resources'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'

/** What the organisation wants its members to have at hand. */
export default function ResourcesCtrl() {
  const screen = reactive({
    /** Nothing until the first load. */
    Resources: undefined as Resource[] | undefined,
  })
  on('rootDataReady', load)
  onMounted(() => root.RootData?.Individual && load())
  return screen

  async function load() {
    const reply = await service('UI').masked(() => service('UnifyAPI').Request('Resources\\GetResources', {}, 600), '', '#resourcelist')
    if (!reply) return
    if (reply.success && reply.payload) screen.Resources = reply.payload
    else service('UI').ShowAlert(reply.message)
  }
}
