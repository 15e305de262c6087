import type { Page } from '@playwright/test'

export const chooseFile = (page: Page, name: string, content: string | Buffer) =>
  page.locator('input[type=file]').setInputFiles({ name, mimeType: 'application/octet-stream', buffer: Buffer.from(content) })

/** Chooses one of the sandbox's sample files. */
export const chooseSample = async (page: Page, name: string) =>
  chooseFile(page, name, await (await page.request.get(`/sandbox/files/${name}`)).body())

export const button = (page: Page, name: string) => page.getByRole('main').getByRole('button', { name, exact: true })
