import { spawn, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'

/** A sandbox server that serves the built bundles. */
export class Sandbox {
  private server?: ChildProcess

  constructor(readonly port: number) {}

  /** Does nothing when it runs already. */
  async start() {
    if (this.server) return
    const server = spawn(process.execPath, ['--import', 'tsx', '--import', './tests/server-clock.ts', 'sandbox/main.ts', '--built'], {
      env: { ...process.env, PORT: String(this.port) },
      stdio: ['ignore', 'pipe', 'inherit', 'ipc'],
    })
    await new Promise<void>((resolve, reject) => {
      server.stdout!.on('data', (text: Buffer) => text.includes('Phone app') && resolve())
      server.on('exit', () => reject(new Error(`No sandbox server on port ${this.port}.`)))
    })
    this.server = server
  }

  /** Moves its clock; a negative number takes time back. */
  letPass(milliseconds: number) {
    this.server?.send(milliseconds)
  }

  async stop() {
    const { server } = this
    if (!server) return
    this.server = undefined
    server.kill()
    await once(server, 'exit')
  }
}
