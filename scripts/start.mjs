import { spawn } from 'node:child_process'
import { installPackages } from './install.mjs'

installPackages()
const server = spawn(process.execPath, ['--import', 'tsx', 'sandbox/main.ts', ...process.argv.slice(2)], {
  // The server ends when this channel closes.
  stdio: ['inherit', 'inherit', 'inherit', 'ipc'],
})
server.on('exit', (code) => process.exit(code ?? 1))
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill(signal))

// A signal to npm ends its shell, and never arrives here.
const parent = process.ppid
setInterval(() => process.ppid !== parent && server.kill(), 500)
