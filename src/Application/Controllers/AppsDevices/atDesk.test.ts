/*
 * Checks, with the purpose set to web, that leaving for a service's disconnection page has to get
 * past the question about unsaved entries, using the real flows with a stubbed dialog and
 * navigation.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import type { TandrelService } from '#contract/Devices'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { holdEntries } from '#framework/screens'
import { settings } from '#settings'

test('before a service’s page takes the place of the app, whoever has typed something on another screen is asked', async () => {
  // Set before the import, because `connectionFlows` reads the purpose into a constant when it is
  // loaded.
  Environment.purpose = 'web'
  const { useConnectionFlows } = await import('./connectionFlows')
  vi.spyOn(navigation, 'href').mockReturnValue('/deviceconnect/3')
  const openPage = vi.spyOn(navigation, 'openPage').mockImplementation(() => {})
  // Agrees to stop syncing but refuses the question about entries that were not submitted.
  const Confirm = vi.fn((question: string) => Promise.resolve(!question.includes('not submitted')))
  provideService('UI', { Confirm } as never)
  root.RootData = { Individual: { EmployeeID: 1 } } as never
  let isTyped = true
  let flows!: ReturnType<typeof useConnectionFlows>
  const setup = () => {
    holdEntries(() => isTyped)
    flows = useConnectionFlows('3', () => {})
  }
  createApp({ setup, render: () => null }).mount(document.createElement('div'))
  const device = { name: 'Stridewell', unsync_url: `https://${settings.aggregator.domain}/unsync?user=1` } as TandrelService

  await flows.RemoveConnection(device)
  // The first question is about syncing and the second about the entries; refusing the second
  // keeps the page closed.
  await vi.waitFor(() => expect(Confirm).toHaveBeenCalledTimes(2))
  expect(openPage).not.toHaveBeenCalled()
  isTyped = false
  await flows.RemoveConnection(device)
  await vi.waitFor(() => expect(openPage).toHaveBeenCalledOnce())
})
