import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { EmpActivity } from '#contract/AddActivity'
import type { UnifyResponse } from '#contract/envelope'
import { callSignature } from '#contract/signature'
import { settings } from '#settings'
import { personByEmail } from '../data/people'
import { answerApi } from './api'
import { openSession, signIn, type Session } from './sessions'
import { resetAll } from './state'

const server = createServer((request, response) => void answerApi(request, response))
// It would otherwise hang up while a slow machine sends the next call over the same connection.
server.keepAliveTimeout = 0
beforeAll(() => new Promise<void>((resolve) => void server.listen(0, '127.0.0.1', resolve)))
afterAll(() => void server.close())

let session: Session
beforeEach(() => {
  resetAll()
  session = openSession()
  signIn(session, personByEmail('member@example.com')!)
})

function membersOf(svc: string, own: object) {
  const ts = Math.round(Date.now() / 1000)
  return { ts, svc, tz: 'Etc/Unknown', signature: callSignature(settings.signingKey, svc, ts), cookies: { s: session.handle }, ...own }
}

async function post(body: object) {
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/ajax/drovane/`
  const answer = await fetch(address, { method: 'POST', body: JSON.stringify(body) })
  return (await answer.json()) as UnifyResponse
}

test("the phone's location service posts without a signature of the device, and nobody else", async () => {
  session.publickey = 'ssh-rsa AAAA'
  const members = membersOf('AddActivity\\UpdateGeoActivityWithLocation', { activityid: 0 })
  expect((await post([members])).message).toBe('This check-in is not known.')
  expect((await post(members)).message).toBe('The signature is wrong.')
  expect((await post([membersOf('Menu', {})])).message).toBe('The signature is wrong.')
})

test('a caller whose time zone nobody knows gets the dates of Greenwich', async () => {
  const { payload } = await post(membersOf('AddActivity\\AddQRActivity', { code: 'KV-RIVERSIDE', activityTypeID: 1 }))
  expect((payload as EmpActivity).ActivityDate).toContain(new Date().toISOString().slice(0, 10))
})
