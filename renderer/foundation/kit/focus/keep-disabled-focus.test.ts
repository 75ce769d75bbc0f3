// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { keepDisabledFocus } from './keep-disabled-focus'

test.each([
  ['gets the focus back', false],
  ['leaves it where the writer has put it since', true],
])('a button that was disabled while it worked %s', async (_, hasMovedOn) => {
  const [button, field] = [document.createElement('button'), document.createElement('input')]
  document.body.replaceChildren(button, field)
  keepDisabledFocus(document.body)
  button.focus()
  button.disabled = true
  await Promise.resolve()
  button.blur() // as the browser does it when it renders
  if (hasMovedOn) field.focus()
  button.disabled = false
  await Promise.resolve()
  expect(document.activeElement).toBe(hasMovedOn ? field : button)
})

test('a dialog has the focus while its button works', async () => {
  document.body.innerHTML = '<div class="dialog" tabindex="-1"><button></button></div>'
  const button = document.querySelector('button')!
  keepDisabledFocus(document.body)
  button.focus()
  button.disabled = true
  await Promise.resolve()
  expect(document.activeElement).toBe(button.parentElement)
  button.disabled = false
  await Promise.resolve()
  expect(document.activeElement).toBe(button)
})
