// Draws the app's icons and wordmark anew, with Chromium. Run by hand when the mark changes; the results are committed.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { chromium } from 'playwright-core'
import { installChromium } from './install.mjs'

/**
 * The mark's two leaves, with their colours left open: white and pale on the green icon, green and
 * blue in the wordmark.
 */
const leaves = (large, small) => `
  <path fill="${large}" d="M2 27C8 11 21 4 38 4c-3 14-13 25-29 28 7-5 13-11 18-18C18 17 9 21 2 27z"/>
  <path fill="${small}" d="M20 33c8-3 14-9 17-17 2 9-3 19-17 17z"/>`

// Launchers cut icons to a circle or a square of their own: the mark keeps to the middle.
const icon = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 72 72"><rect width="72" height="72" fill="#67ab18"/>
  <g transform="translate(12.4 13.6) scale(1.18)">${leaves('#fff', '#d7ecb9')}</g></svg>`

/**
 * An SVG shown as an image may load nothing from outside itself, so the font travels within it as
 * a data URL.
 */
const font = readFileSync('node_modules/@fontsource-variable/open-sans/files/open-sans-latin-wght-normal.woff2').toString('base64')
const wordmark = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 152 40"><style>
  @font-face { font-family: Mark; font-weight: 300 800; src: url(data:font/woff2;base64,${font}) }
  text { font: 700 23px Mark; letter-spacing: -0.4px; fill: #1d2a20 }</style>
  ${leaves('#67ab18', '#1f90cf')}<text x="47" y="28">Kestrova</text></svg>`

// A path to a flag on a summit, for where there is no challenge to show.
const summit = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 180"><rect width="320" height="180" fill="#eef6e2"/>
  <circle cx="66" cy="48" r="20" fill="#f8d774"/><path fill="#cfe5ae" d="M0 180v-40l70-54 70 62 116-78 64 56v54z"/>
  <path fill="#67ab18" d="M56 180 178 56l122 124z"/><path fill="#47780f" d="m178 56 122 124h-86z"/>
  <path fill="none" stroke="#fff" stroke-width="3" stroke-linecap="round" stroke-dasharray="1 8" d="M118 176c70-16 76-30 40-44s26-26 19-64"/>
  <path fill="#1f90cf" d="m179 22 30 9-30 10z"/><path stroke="#1d2a20" stroke-width="3" stroke-linecap="round" d="M178 58V21"/></svg>`

/**
 * Gives the first three arguments of `draw`. The view box keeps the drawing's own units while the
 * pixels double: a marker of 28 by 53 becomes a file of 56 by 106.
 */
const picture = (width, height, content) => [
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${content}</svg>`,
  width * 2,
  height * 2,
]
const marker = (fill) =>
  picture(
    28,
    53,
    `<path fill="${fill}" stroke="#fff" stroke-width="1.5" d="M14 51C12 32 1 27 1 14a13 13 0 0 1 26 0c0 13-11 18-13 37z"/><circle cx="14" cy="14" r="5" fill="#fff"/>`,
  )
const word = (text, y, size) =>
  `<text y="${y}" font-family="sans-serif" font-size="${size}" font-weight="600" fill="#55635a">${text}</text>`
/**
 * Each key becomes a file name under `public/img`, so renaming one renames the picture.
 */
const ofMaps = {
  marker_red: marker('#b3261e'),
  marker_blue: marker('#12689a'),
  default_biz: picture(
    110,
    110,
    '<path fill="#eef6e2" d="M0 0h110v110H0z"/><path stroke="#67ab18" stroke-width="7" stroke-linecap="round" d="M28 47v16M38 39v32M72 39v32M82 47v16M38 55h34"/>',
  ),
  yelp: picture(40, 20, word('Yelp', 15, 14)),
  noreviews: picture(100, 16, word('No reviews yet', 12, 12)),
}

// Must come before the launch, which reads the CHROMIUM that this sets.
await installChromium()
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
const page = await browser.newPage()

/**
 * Lets the page paint an SVG at the given size and returns the file's bytes. Only plain values
 * cross between Node and the page, so the picture comes back as a data URL.
 */
async function draw(svg, width, height, type) {
  const url = await page.evaluate(
    async ([source, w, h, mime]) => {
      const image = new Image()
      // `btoa` takes characters up to U+00FF only: a drawing with others, such as a curly quote,
      // would throw here.
      image.src = `data:image/svg+xml;base64,${btoa(source)}`
      await image.decode()
      // The font inside the picture is read a moment later.
      await new Promise((resolve) => setTimeout(resolve, 200))
      const canvas = Object.assign(document.createElement('canvas'), { width: w, height: h })
      canvas.getContext('2d').drawImage(image, 0, 0, w, h)
      // The quality counts for WebP and JPEG; PNG ignores it. JPEG has no transparency either, so
      // a drawing for it must paint its whole background, as `summit` does.
      return canvas.toDataURL(mime, 0.92)
    },
    [svg, width, height, type],
  )
  // Base64 contains no comma, so the second part is the whole picture.
  return Buffer.from(url.split(',')[1], 'base64')
}

/** An icon file is a list of pictures: here one, as PNG. */
function iconFile(png, size) {
  // Six bytes of header and sixteen for the one entry; `alloc` fills with zeros what is not set
  // below.
  const head = Buffer.alloc(22)
  // Type 1 means an icon; the next line counts its pictures.
  head.writeUInt16LE(1, 2)
  head.writeUInt16LE(1, 4)
  // Width and height have one byte each: 48 fits, while 256 would throw, since the format writes
  // it as 0.
  head.writeUInt8(size, 6)
  head.writeUInt8(size, 7)
  head.writeUInt16LE(1, 10)
  head.writeUInt16LE(32, 12)
  head.writeUInt32LE(png.length, 14)
  // The picture starts right behind the head, at byte 22.
  head.writeUInt32LE(head.length, 18)
  return Buffer.concat([head, png])
}

// Only this folder is made here. `public/img` and `public/common/img` must exist, or the writes
// below fail.
mkdirSync('public/icons', { recursive: true })
for (const size of [72, 96, 128, 192, 256, 512]) writeFileSync(`public/icons/icon-${size}.webp`, await draw(icon, size, size, 'image/webp'))
writeFileSync('public/icon.png', await draw(icon, 512, 512, 'image/png'))
writeFileSync('public/favicon.ico', iconFile(await draw(icon, 48, 48, 'image/png'), 48))
writeFileSync('public/img/kestrova.png', await draw(wordmark, 456, 120, 'image/png'))
writeFileSync('public/common/img/create_a_challenge.jpg', await draw(summit, 640, 360, 'image/jpeg'))
for (const [name, drawing] of Object.entries(ofMaps)) writeFileSync(`public/img/${name}.png`, await draw(...drawing, 'image/png'))
await browser.close()
