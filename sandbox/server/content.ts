import * as symbols from '@quasar/extras/material-symbols-outlined'
import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import type { ServerResponse } from 'node:http'
import { extname, join, normalize } from 'node:path'

export const types: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
  '.mp3': 'audio/mpeg',
  '.webm': 'video/webm',
}

const folder = join('sandbox', 'content/')
const fonts: Record<string, string> = {
  '/fonts/Allura-Regular.ttf': 'node_modules/@expo-google-fonts/allura/400Regular/Allura_400Regular.ttf',
}

/** Pictures and documents that the server keeps beside its API; false when it has none at the address. */
export async function answerContent(path: string, response: ServerResponse) {
  const file = fonts[path] ?? join(folder, normalize(decodeURIComponent(path)).replace(/^\/content\//, ''))
  const stored = path in fonts || (extname(file) && file.startsWith(folder) && existsSync(file))
  const content = drawn(path) ?? (stored ? await readFile(file) : undefined)
  if (!content) return false
  const headers = { 'Content-Type': types[extname(path)] ?? 'application/octet-stream', 'Access-Control-Allow-Origin': '*' }
  // A player seeks only where it may ask for a part.
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(response.req.headers.range ?? '') ?? []
  const part = from && Buffer.isBuffer(content) ? content.subarray(Number(from), to ? Number(to) + 1 : undefined) : undefined
  if (part?.length)
    response.writeHead(206, { ...headers, 'Content-Range': `bytes ${from}-${Number(from) + part.length - 1}/${content.length}` }).end(part)
  else response.writeHead(200, headers).end(content)
  return true
}

/** The address of the picture for a menu entry. */
export const iconUrl = (symbol: string) => `/content/icons/${symbol}.svg`

/** The address of an activity's picture: its symbol on a disc. */
export const activityImageUrl = (symbol: string, colour: string) => `/content/activities/${colour}/${symbol}.svg`

/** The pictures that the server keeps for the rows of My Account, and for the products. */
const menuIcons: Record<string, string> = {
  'apps-devices': 'watch',
  communications: 'mail',
  'reward-settings': 'redeem',
  support: 'help',
  logout: 'logout',
  'my-benefits': 'redeem',
  requirements: 'checklist',
  challenges: 'trophy',
  goals: 'flag',
  events: 'event',
  surveys: 'assignment',
  healthcard: 'cardiology',
  learn: 'menu_book',
  'corporate-rates-deals': 'sell',
  resources: 'folder_open',
}

const privacyIcons: Record<string, string> = { Anonymous: 'visibility_off', Confidential: 'lock', Identified: 'badge' }

function drawn(path: string): string | undefined {
  if (path === '/workstation_icons/feedback.svg') return drawn(iconUrl('feedback'))
  const privacy = /^\/privacy_types\/(\w+)\.svg$/.exec(path)?.[1]
  if (privacy) return drawn(activityImageUrl(privacyIcons[privacy] ?? '', '55635a'))
  const menuIcon = /^\/common\/img\/menu\/([\w-]+)\.svg$/.exec(path)?.[1]
  if (menuIcon) return drawn(iconUrl(menuIcons[menuIcon] ?? ''))
  const [, kind, colour, name] = /^\/content\/(icons|activities|templates)(?:\/(\w+))?\/(\w+)\.svg$/.exec(path) ?? []
  const symbol = name && symbolOf(name)
  if (!symbol) return undefined
  const [shape, box] = symbol.split('|')
  if (kind === 'icons') return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}"><path d="${shape}"/></svg>`
  if (kind === 'templates')
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 90"><rect width="160" height="90" fill="#${colour}"/>
      <svg x="60" y="25" width="40" height="40" viewBox="${box}"><path fill="#fff" d="${shape}"/></svg></svg>`
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48"><circle cx="24" cy="24" r="24" fill="#${colour}"/>
    <svg x="10" y="10" width="28" height="28" viewBox="${box}"><path fill="#fff" d="${shape}"/></svg></svg>`
}

/** A symbol's path and its view box, joined by "|". */
export const symbolOf = (name: string) => symbols[`symOutlined${pascal(name)}` as keyof typeof symbols] as string | undefined

const pascal = (name: string) =>
  name
    .split('_')
    .map((word) => word.slice(0, 1).toUpperCase() + word.slice(1))
    .join('')
