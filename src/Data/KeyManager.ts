import { reportError } from '#platform/monitoring'
import type { LocalStorage } from './LocalStorage'
import { fromPem, fromPkcs8, toBase64, toOpenSsh, toPem, toPkcs8 } from './rsaKey'

const storedUnder = 'local-key'
const algorithm = { name: 'RSASSA-PKCS1-v1_5', hash: 'SHA-256' }

async function newKey() {
  const publicExponent = new Uint8Array([1, 0, 1])
  const { privateKey } = await crypto.subtle.generateKey({ ...algorithm, modulusLength: 2048, publicExponent }, true, ['sign', 'verify'])
  return fromPkcs8(new Uint8Array(await crypto.subtle.exportKey('pkcs8', privateKey)))
}

/** The device's own key pair: made at the first start and kept for every member who signs in here. */
export class KeyManager {
  /** The stored text that was found at the start. */
  localCert: string | null = null
  key?: CryptoKey
  /** The public half as an OpenSSH line; empty until the pair is ready. */
  publickey = ''
  private readonly ready: Promise<CryptoKey>

  constructor(readonly storage: LocalStorage) {
    this.ready = this.loadAlone()
    this.ready.catch(reportError)
  }

  /** Waits until the pair is ready. */
  async sign(data: string) {
    const signature = await crypto.subtle.sign(algorithm.name, await this.ready, new TextEncoder().encode(data))
    return toBase64(new Uint8Array(signature))
  }

  /** Pages opened together for the first time settle on one pair, unless the browser has no locks or refuses them to an embedded page. */
  private async loadAlone() {
    try {
      return await navigator.locks.request(storedUnder, () => this.load())
    } catch {
      return this.load()
    }
  }

  private async load() {
    try {
      this.localCert = await this.storage.getItem(storedUnder)
    } catch (error) {
      // The stored pair may well be there at the next start: this run takes one that it doesn't keep.
      reportError(error)
      return this.use(await newKey())
    }
    if (this.localCert) {
      try {
        return await this.use(fromPem(this.localCert))
      } catch (error) {
        reportError(error)
      }
    }
    const pkcs1 = await newKey()
    this.storage.setItem(storedUnder, toPem(pkcs1)).catch(reportError)
    return this.use(pkcs1)
  }

  private async use(pkcs1: Uint8Array<ArrayBuffer>) {
    this.key = await crypto.subtle.importKey('pkcs8', toPkcs8(pkcs1), algorithm, false, ['sign'])
    this.publickey = toOpenSsh(pkcs1)
    return this.key
  }
}
