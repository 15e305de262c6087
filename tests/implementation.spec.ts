/*
 * Drives the implementation page in a browser, first as an administrator who completes a task and
 * sets a go-live date, then as staff who add rows to the grids there. The two locator helpers find
 * buttons and checklist items by role and visible text, and the expectations on them retry until
 * the page has caught up, which keeps the steps in order. Dates are computed from today, so the
 * tests don't age.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import { seriousFaults } from './axe'
import { expect } from './fixtures'
import { gridIn } from './grid'
import { test } from './reports'
import { signIn, signInAsStaff } from './sign-in'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * The text may match any part of the item, so a task is still found by its title once "Completed"
 * and a name have joined it.
 */
const task = (page: Page, text: string) => page.getByRole('main').getByRole('listitem').filter({ hasText: text })

test('an administrator works through the tasks, then schedules and moves the go-live', async ({ page }) => {
  await signIn(page, 'golive@example.com')
  await page.goto('/implementation')
  await task(page, 'Add your people').getByRole('button').click()
  await expect(task(page, 'Add your people')).toContainText(`Completed ${dayjs().format('MM/DD/YYYY')} by Gwen Oakley`)
  await expect(page.getByRole('region', { name: 'Your Program' }).locator('h3')).toHaveText(['Available', 'Completed'])
  await expect(task(page, 'Program review').getByRole('button')).toHaveCount(0)
  expect(await seriousFaults(page, 'main')).toEqual([])

  const date = page.getByRole('textbox', { name: 'Set a Go-Live Date' })
  // The test never types this date: the form has to propose the first of next month itself. On 15
  // March that is 1 April, and later is 11 April.
  const first = dayjs().add(1, 'month').startOf('month')
  const later = first.add(10, 'day')
  await button(page, 'Schedule Go-Live').click()
  await expect(page.getByRole('radio', { name: 'Do Not Clear History' })).toBeChecked()
  await button(page, 'Set Go Live Date').click()
  await expect(task(page, 'Schedule your go-live')).toContainText('Completed')
  // Nothing has been switched off that could be announced.
  await expect(page.locator('.portal-alert')).toHaveCount(0)

  await button(page, 'Modify Go-Live').click()
  await expect(date).toHaveValue(first.format('YYYY-MM-DD'))
  await date.fill(later.format('YYYY-MM-DD'))
  await page.getByRole('radio', { name: 'Clear History', exact: true }).check()
  await button(page, 'Set Go Live Date').click()
  // Saving once more without a change must keep the later date and the choice to clear the
  // history.
  await button(page, 'Modify Go-Live').click()
  await button(page, 'Set Go Live Date').click()
  await button(page, 'Modify Go-Live').click()
  await expect(page.getByText(`go-live on ${later.format('MMM D, YYYY')}! That morning, we'll clear`)).toBeVisible()
})

test('what staff enter in their grids shows in the checklist, a status as the go-live', async ({ page }) => {
  await signInAsStaff(page, 'golive@example.com')
  await page.goto('/implementation')
  await expect(task(page, 'Program review').getByRole('button')).toHaveClass(/alert-admin/)
  await gridIn(page, 'Implementation Tasks').create({ Category: 'Launch', Text: 'Order balloons' })
  await expect(task(page, 'Order balloons')).toBeVisible()

  const start = dayjs().add(20, 'day')
  // Listening starts before the row is created, as a quick reply would otherwise be missed. Below,
  // finished() waits for the whole body.
  const renewed = page.waitForResponse('**/Menu')
  await gridIn(page, 'Org Status Management').create({ Status: 'Active', StatusStart: start.format('YYYY-MM-DD') })
  await (await renewed).finished()
  await button(page, 'Schedule Go-Live').click()
  await expect(page.getByRole('textbox', { name: 'Set a Go-Live Date' })).toHaveValue(start.format('YYYY-MM-DD'))
})
