import { spawn } from 'node:child_process'
import { installPackages } from './install.mjs'

installPackages()
const build = (name) =>
  new Promise((resolve, reject) => {
    const vite = spawn(process.execPath, ['--import', 'tsx', 'scripts/build-one.ts', name], { stdio: 'inherit' })
    vite.on('exit', (code) => (code ? reject(new Error(`The ${name} build failed.`)) : resolve()))
  })
await Promise.all(['mobile', 'web', 'api'].map(build))
