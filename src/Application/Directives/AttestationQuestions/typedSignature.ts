import type { Font, PathCommand } from 'opentype.js'
import { settings } from '#settings'

const fontSize = 72
let font: Promise<Font | undefined> | undefined

/** The script font; nothing when it can't be loaded, and then the next call tries again. */
export const scriptFont = () => (font ??= fetchFont().catch(() => (font = undefined)))

async function fetchFont() {
  const [{ parse }, answer] = await Promise.all([import('opentype.js'), fetch(`${settings.contentOrigin}/fonts/Allura-Regular.ttf`)])
  return parse(await answer.arrayBuffer())
}

/** The library's own writer turns some coordinates into "NaN", where the drawing then ends. */
function pathData(command: PathCommand) {
  const { x1, y1, x2, y2, x, y } = command as Partial<Record<'x1' | 'y1' | 'x2' | 'y2' | 'x' | 'y', number>>
  return command.type + [x1, y1, x2, y2, x, y].flatMap((figure) => figure?.toFixed(2) ?? []).join(' ')
}

/** A letter that the font lacks would be drawn as a crossed box, the same for every name. */
export const canWrite = (font: Font, name: string) => [...name].every((letter) => font.charToGlyphIndex(letter) > 0)

/** A name as a drawing of its outlines. */
export function GetSVGFromText(font: Font, name: string) {
  const scale = fontSize / font.unitsPerEm
  const path = font.getPath(name, 0, font.ascender * scale, fontSize)
  // The flourish of a last letter reaches beyond the room that it takes.
  const reach = Math.max(font.getAdvanceWidth(name, fontSize), path.getBoundingBox().x2 + 1)
  const [width, height] = [reach, (font.ascender - font.descender) * scale].map((size) => Number(size.toFixed(2)))
  const outlines = path.commands.map(pathData).join('')
  const frame = `viewBox="0 0 ${width} ${height}" xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"`
  return `<svg ${frame}><path fill="black" stroke="black" d="${outlines}"/></svg>`
}
