/*
 * Hands out stored documents to those who may read them, either by their sign-in or by a pass in
 * the address. withPasses adds passes to the addresses in a reply, after asking mayRead for each
 * key, and storedDocument checks them when the address is opened.
 */
import { createHmac, randomBytes } from 'node:crypto'
import type { EmployeeDoc } from '#contract/Documents'
import { approvals, approverOf } from '../data/approvals'
import { biometricForms } from '../data/biometricForms'
import { storagePath, storedFiles } from '../data/documents'
import { envelopes } from '../data/envelopes'
import type { PageAnswer, PageCall } from '../pages/index'
import { signedIn } from '../pages/signed-in'
import type { Call } from '../server/answers'
import { isStaff, realIndividual } from '../server/who'
import { lifeless } from '../shares/uploads'

const hour = 3_600_000
/**
 * Made anew at each start, so earlier passes end with the process.
 */
const secret = randomBytes(32)
const passFor = (key: string, until: number) => `${until}.${createHmac('sha256', secret).update(`${key} ${until}`).digest('hex')}`

/** Our staff, the member who sent it, and whoever approves it. */
function mayRead(key: string, call: Call) {
  const holds = ({ EmployeeDocs }: { EmployeeDocs: EmployeeDoc[] }) =>
    EmployeeDocs.some((each) => each?.CloudPath === `${storagePath}?key=${key}`)
  const { EmployeeID } = realIndividual(call)!
  return (
    isStaff(call) ||
    [...envelopes.current, ...biometricForms.current].some((each) => each.EmployeeID === EmployeeID && holds(each)) ||
    approvals.current.some((each) => holds(each.envelope) && approverOf(each) === EmployeeID)
  )
}

/** A phone shows a document in its browser, where nobody is signed in: the addresses in its replies open for some hours. */
export function withPasses<Reply>(reply: Reply, call: Call): Reply {
  // Counted from the full hour: at 10:20 a pass lasts until 14:00, and the address stays the same
  // until 11:00.
  const until = (Math.floor(Date.now() / hour) + 4) * hour
  const text = JSON.stringify(reply) ?? ''
  if (!text.includes(storagePath)) return reply
  const address = new RegExp(`${storagePath}\\?key=([\\w-]+)`, 'g')
  return JSON.parse(
    text.replace(address, (plain, key: string) => (mayRead(key, call) ? `${plain}&pass=${passFor(key, until)}` : plain)),
  ) as Reply
}

export function storedDocument(asked: PageCall): PageAnswer {
  const { key = '', pass } = Object.fromEntries(asked.url.searchParams)
  const file = storedFiles.current.get(key)
  if (!file) return undefined
  const page = { ...file, headers: { ...lifeless(file.type), 'Cache-Control': 'no-store' } }
  // Without a pass this is NaN, which is never later than now, so the sign-in decides.
  const until = parseInt(pass ?? '')
  if (until > Date.now() && pass === passFor(key, until)) return page
  return signedIn((call) => (mayRead(key, call) ? page : undefined))(asked)
}
