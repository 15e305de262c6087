/*
 * Mounts `useItem` as a checkout and answers its requests from a queue of two replies. The price
 * handed over has to show first and survive a failed load, until a second load replaces both price
 * and balance.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import { noteBaseData } from './baseData'
import { useItem } from './useItem'

/**
 * `vi.mock` is moved above the imports, so the object that its factory hands out has to be hoisted
 * too. The test fills it later.
 */
const handed = vi.hoisted(() => ({}))
vi.mock('#framework/screens', async (original) => ({ ...(await original<object>()), stateParams: () => handed }))

test('the checkout shows what was handed over, and goes by what the item costs now', async () => {
  // Even an empty plan counts as access, without which no request would go out.
  root.RootData = { Individual: { FeatureSet: { Plan: {} } } as never }
  // Noting the data makes them the latest; otherwise the checkout would ignore them and the
  // product.
  const data = noteBaseData({ allowed: true, availableBalance: 5 })
  Object.assign(handed, { merchItemID: '1', product: { convertedPrice: 0.88 }, data })
  const replies = [
    undefined,
    { success: true, payload: { Item: { convertedPrice: 1.1 }, baseData: { allowed: true, availableBalance: 1 } } },
  ]
  const Request = vi.fn(async () => replies.shift())
  const masked = vi.fn()
  provideService('UnifyAPI', { Request, ClearCachedData() {} } as never)
  provideService('UI', { masked, ShowAlert() {} } as never)

  let item!: ReturnType<typeof useItem>
  createApp({ setup: () => ((item = useItem({ isCheckout: true })), () => null) }).mount(document.createElement('div'))
  const seen = () => [item.product?.convertedPrice, item.data.availableBalance, item.isCurrent, item.failed]
  expect(seen()).toEqual([0.88, 5, false, false])
  await vi.waitFor(() => expect(seen()).toEqual([0.88, 5, false, true]))
  await item.getItemByID()
  expect(seen()).toEqual([1.1, 1, true, false])
  // With the balance, and past the cache.
  expect(Request).toHaveBeenLastCalledWith(
    'MerchMall\\GetMerchItemDetails',
    { merchItemID: '1', getBaseData: true },
    undefined,
    ...Array(4).fill(expect.anything()),
  )
  // With a product already on show the loads pass `false` as their mask.
  expect(masked).not.toHaveBeenCalled()
})
