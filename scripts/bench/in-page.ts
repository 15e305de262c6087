/*
 * Measures, inside the browser, what composing, signing and serialising one API request costs as a
 * multiple of a bare RSA signature. `compareCosts` hangs on `window`, so that a script outside the
 * page can call it, and needs a key in `Kestrova.KeyManager`. It times both works in turn, 50
 * rounds each, over 41 runs.
 */
import { composeRequest, signRequest, snapshot, toHttp } from '#app/Services/MobileUnifyAPI/request'
import { canonicalize } from '#contract/canonicalize'

const params = {
  activityTypeID: 214,
  whenOccur: '2026-03-01 07:30:00',
  reportingType: 'SelfReported',
  properties: [1, 2, 3, 4].map((unit) => ({ BaseUnitID: unit, Value: unit * 12.5, Note: 'along the river and back' })),
}
const cookies = { s: 'd41d8cd98f00b204e9800998ecf8427e', ai: 'member', ao: 'organisation', ap: 'partner' }
const compose = () => composeRequest('AddActivity\\AddReportActivity', snapshot(params), cookies, Date.now(), 0)

async function call() {
  const request = compose()
  await signRequest(request)
  toHttp(request, 'POST')
}

const timeOf = async (work: () => Promise<unknown>) => {
  const before = performance.now()
  for (let round = 0; round < 50; round++) await work()
  return performance.now() - before
}

/** The middle ratio of many short runs side by side, so that other work on the machine weighs on both. */
window.compareCosts = async () => {
  // The bytes are composed once, outside the timing, so that `signature` measures signing alone.
  const bytes = new TextEncoder().encode(canonicalize(compose()))
  const signature = () => crypto.subtle.sign('RSASSA-PKCS1-v1_5', Kestrova.KeyManager.key!, bytes)
  const ratios: number[] = []
  for (let run = 0; run < 41; run++) ratios.push((await timeOf(call)) / (await timeOf(signature)))
  return ratios.sort((one, other) => one - other)[20]!
}
