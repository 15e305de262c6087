/*
 * Answers an organisation's requests about its SFTP user, its public keys and the list of its
 * files. Accounts are held in one remembered map, keyed by employer, and each handler finds its
 * own through the caller's acting employer. Admin rights are tested before anything is looked up.
 * A user must be created, with a first key, before further keys can be added or removed.
 */
import { createHash } from 'node:crypto'
import type { SftpFile, SftpUser } from '#contract/CompanySettings'
import { publicKeyIn } from '../company/sshKeys'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { remembered } from '../server/state'
import { actingEmployerID, isAdmin } from '../server/who'
import { noAccess } from '../tables/table'
import { moment } from '../tools/dates'

const noKey = 'This is not an OpenSSH public key. It is one line that begins with its type, such as ssh-ed25519 or ssh-rsa.'
const noUser = 'Your organization has no SFTP user yet.'
const folders = [{ path: 'incoming' }, { path: 'outgoing' }]

/**
 * The ID is cut from a hash of the key's text, so the same key gives the same ID each time. AddKey
 * relies on this to find duplicates.
 */
const imported = (key: string, DateImported = moment(0)) => ({
  SshPublicKeyId: `key-${createHash('sha256').update(key).digest('hex').slice(0, 17)}`,
  DateImported,
})

const account = (EmployerID: number, firstKey: ReturnType<typeof imported>, files: SftpFile[] = []) => ({
  user: { UserName: `org-${EmployerID}`, HomeDirectory: `/organizations/${EmployerID}`, SshPublicKeys: [firstKey] } satisfies SftpUser,
  files: [...folders, ...files],
})

/** By organisation. */
const accounts = remembered(() => {
  const files = [
    { path: 'incoming/eligibility.csv', dateModified: moment(-1) },
    { path: 'incoming/eligibility.csv.pgp', dateModified: moment(-8) },
    { path: 'incoming/archive' },
    { path: 'incoming/archive/roster.xlsx', dateModified: moment(-95) },
    { path: 'outgoing/payroll.csv', dateModified: moment(-12) },
    { path: 'README', dateModified: moment(-200) },
  ]
  // At the start organisation 1 alone has an account; others get theirs through CreateUser.
  return new Map([[1, account(1, imported('sample', moment(-200)), files)]])
})

const accountFor = (call: Call) => accounts.current.get(actingEmployerID(call))

export const answers: Answers = {
  'CompanySettings\\Sftp\\GetUser': (_, call) => (isAdmin(call) ? ok({ awsUser: accountFor(call)?.user ?? null }) : refuse(noAccess)),
  'CompanySettings\\Sftp\\GetFiles': (_, call) => (isAdmin(call) ? ok(accountFor(call)?.files ?? []) : refuse(noAccess)),

  'CompanySettings\\Sftp\\CreateUser'({ sshkey }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    if (accountFor(call)) return refuse('Your organization has an SFTP user already.')
    const key = publicKeyIn(sshkey)
    if (!key) return refuse(noKey)
    // The new account begins with this one key and the two standard folders.
    accounts.current.set(actingEmployerID(call), account(actingEmployerID(call), imported(key)))
    return ok()
  },

  'CompanySettings\\Sftp\\AddKey'({ sshkey }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const keys = accountFor(call)?.user.SshPublicKeys
    const key = publicKeyIn(sshkey)
    // Without a user the answer is noUser, even if the key is unreadable as well.
    if (!keys || !key) return refuse(keys ? noKey : noUser)
    const added = imported(key)
    if (keys.some((each) => each.SshPublicKeyId === added.SshPublicKeyId)) return refuse('This key has been added already.')
    keys.push(added)
    return ok()
  },

  'CompanySettings\\Sftp\\RemoveKey'({ sshPublicKeyId }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const user = accountFor(call)?.user
    if (!user) return refuse(noUser)
    // An ID that matches no key leaves the list as it was and still succeeds.
    user.SshPublicKeys = user.SshPublicKeys.filter((each) => each.SshPublicKeyId !== sshPublicKeyId)
    return ok()
  },
}
