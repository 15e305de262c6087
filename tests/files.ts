import { utimes, writeFile } from 'node:fs/promises'
import { test, type Page } from '@playwright/test'

export const chooseFile = (page: Page, name: string, content: string | Buffer) =>
  page.locator('input[type=file]').setInputFiles({ name, mimeType: 'application/octet-stream', buffer: Buffer.from(content) })

/** Chooses a file on the disk, and gives what saves it there again. */
export async function chooseSaved(page: Page, name: string, content: string) {
  const path = test.info().outputPath(name)
  await writeFile(path, content)
  // The browser compares whole seconds.
  await utimes(path, 1_000_000_000, 1_000_000_000)
  await page.locator('input[type=file]').setInputFiles(path)
  return () => writeFile(path, content)
}

/** Drops a file of the disk on the field. */
export async function dropFile(page: Page, path: string) {
  const { x, y } = (await page.locator('input[type=file]').boundingBox())!
  const session = await page.context().newCDPSession(page)
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
    await session.send('Input.dispatchDragEvent', {
      ...{ type, x: x + 5, y: y + 5 },
      data: { items: [], files: [path], dragOperationsMask: 1 },
    })
}

/** Chooses one of the sandbox's sample files. */
export const chooseSample = async (page: Page, name: string) =>
  chooseFile(page, name, await (await page.request.get(`/sandbox/files/${name}`)).body())

export const button = (page: Page, name: string) => page.getByRole('main').getByRole('button', { name, exact: true })
