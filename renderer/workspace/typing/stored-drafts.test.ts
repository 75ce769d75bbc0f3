// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test } from 'vitest'
import { offerStoredDrafts, storeDrafts, storeDraftsBeforeRestart } from './stored-drafts'
import { typeMeanwhile } from './typed-ahead'

beforeEach(offerStoredDrafts)
afterEach(() => localStorage.clear())

test.each([
  ['keeps a name of several words', '<input data-typed value="The Keeper Lives">', true],
  ['keeps a Chinese sentence', '<input data-typed value="灯塔看守人还活着">', true],
  ['leaves a name of one word', '<input data-typed value="Mara">', false],
  ['keeps even a short note', '<textarea data-typed>Mara</textarea>', true],
  ['leaves a long name that nobody typed', '<input value="The Keeper Lives">', false],
])('a window that closes over an open dialog %s', (_, field, isKept) => {
  document.body.innerHTML = `<div class="dialog"><form>${field}</form></div>`
  storeDrafts()
  expect(localStorage.getItem('unsavedWords') !== null).toBe(isKept)
})

test('a restart keeps no name from the dialog that asked for it, nor what was stored before', () => {
  document.body.innerHTML =
    '<div class="dialog"><form><input data-typed value="Ebb and Flood"></form></div>'
  storeDrafts()
  storeDraftsBeforeRestart()
  expect(localStorage.getItem('unsavedWords')).toBeNull()
})

test('what was typed for a new note that was never shown is kept', async () => {
  document.body.innerHTML = ''
  await typeMeanwhile(() => {
    ;(document.activeElement as HTMLTextAreaElement).value = 'Low water'
  })
  storeDrafts()
  expect(localStorage.getItem('unsavedWords')).toBe('["Low water"]')
})
