/*
 * Checks two text editors on the sample pages of the console, opened one at a time by an admin.
 * The code editor reports its edits in a status line, which shows that only typing counts. The
 * rich text is compared with its own HTML source.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

test.use({ viewport: { width: 1280, height: 900 } })

const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })

async function openSample(page: Page, port: number, name: string) {
  await signIn(page, 'admin@example.com')
  await page.goto(`http://localhost:${port + 1}/sandbox/samples/?only=${name}`)
}

test('in the code editor only typing is an edit, and undo stays within the record', async ({ page, port }) => {
  await openSample(page, port, 'code-editor')
  const [mail, model] = [field(page, 'Mail'), page.getByRole('status')]
  await expect(mail.locator('.twig-tag').first()).toHaveText('{{ FirstName }}')
  expect(await seriousFaults(page, 'main')).toEqual([])
  await mail.fill('<p>Hi</p>')
  await expect(model).toHaveText('1 edits: "<p>Hi</p>"')

  await page.getByRole('button', { name: 'Reminder' }).click()
  await expect(mail).toHaveText('Nothing written yet')
  // The undo has nothing to take back in the new record: the text of the one before must not
  // return, and the count stays at 1.
  await mail.press('ControlOrMeta+z')
  await expect(model).toHaveText('1 edits: null')
  await mail.press('x')
  await expect(model).toHaveText('2 edits: "x"')

  await mail.press('Tab')
  await expect(field(page, 'File Name')).toBeFocused()
  await field(page, 'Metadata').pressSequentially('typed')
  // The field can be focused but not changed: its text still begins with the XML head, and the
  // lookahead rules out the typed word.
  await expect(field(page, 'Metadata')).toHaveText(/^<\?xml(?!.*typed)/)
})

test('a rich text keeps formatting that its tools lack, also through a look at the other view', async ({ page, port }) => {
  await openSample(page, port, 'rich-text')
  const source = field(page, 'Notice as HTML')
  const toggle = page.getByRole('button', { name: 'HTML source' }).nth(1)
  await toggle.click()
  await field(page, 'Notice').click()
  await expect(page.getByText('Editing here removes some')).toBeVisible()
  await toggle.click()
  // The addition goes at the very end, so the styled `div` before it can be compared unchanged.
  await source.press('ControlOrMeta+End')
  await source.pressSequentially('!')
  await expect(source).toHaveValue('<div style="padding: 12px; background: #fdf4e0"><b>Closed</b> on Monday.</div>!')
})
