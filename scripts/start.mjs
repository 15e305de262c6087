import { spawn } from 'node:child_process'
import { installPackages } from './install.mjs'

const npm = process.ppid
installPackages()
const server = spawn(process.execPath, ['--import', 'tsx', 'sandbox/main.ts', ...process.argv.slice(2)], {
  // The server ends when this channel closes.
  stdio: ['inherit', 'inherit', 'inherit', 'ipc'],
})
server.on('exit', (code) => process.exit(code ?? 1))
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill(signal))

// npm may be killed without a word. It is the parent because its script says "exec", which leaves no shell between.
setInterval(() => process.ppid !== npm && server.kill(), 500)
