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

/** Chooses one of the sandbox's sample files. */
export const chooseSample = async (page: Page, name: string) =>
  chooseFile(page, name, await (await page.request.get(`/sandbox/files/${name}`)).body())

export const button = (page: Page, name: string) => page.getByRole('main').getByRole('button', { name, exact: true })
