/*
 * Checks where the focus goes when a screen is entered. One menu and two screens serve all the
 * tests, and `focusOpenedScreens` listens throughout, so what it remembers carries over from test
 * to test.
 */
import { beforeAll, expect, test } from 'vitest'
import { broadcast } from '#framework/events'
import { focusOpenedScreens } from './openedScreens'

const element = (id: string) => document.getElementById(id)!

function enter(state: string) {
  broadcast('viewAfterEnter', state)
  return document.activeElement?.id
}

beforeAll(() => {
  document.body.innerHTML = `
    <nav id="menu"><a id="group" href="#">Settings</a></nav>
    <div class="screen" id="list" data-state="list" tabindex="-1">
      <a id="row" href="#">A row</a> <span id="tip" data-hint tabindex="0">i</span> <input id="field" />
    </div>
    <div class="screen" id="other" data-state="other" tabindex="-1"></div>`
  focusOpenedScreens()
  // Until a first key or pointer press, entering a screen moves no focus.
  window.dispatchEvent(new Event('keydown'))
})

test.each([
  ['row', 'row'],
  ['tip', 'list'],
  ['field', 'list'],
])('who left a screen by "%s" comes back to "%s"', (left, back) => {
  enter('list')
  element(left).focus()
  // The link lies outside both screens, so the control remembered for the list stays.
  element('group').focus()
  // Entering the same screen twice running is ignored, so the other one must come between.
  expect([enter('other'), enter('list')]).toEqual(['other', back])
})

test('below a message a screen waits for the focus until that is closed', () => {
  const message = document.body.appendChild(document.createElement('dialog'))
  message.open = true
  element('group').focus()
  expect(enter('other')).toBe('group')
  message.open = false
  // Clearing `open` by hand fires no close event.
  message.dispatchEvent(new Event('close'))
  expect(document.activeElement?.id).toBe('other')
})

test('a screen takes no focus from a menu that has more to choose', () => {
  element('menu').dataset.keepsFocus = 'true'
  element('group').focus()
  expect(enter('other')).toBe('group')
  delete element('menu').dataset.keepsFocus
  expect(enter('list')).toBe('list')
})
