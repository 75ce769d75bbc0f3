// @vitest-environment happy-dom
import { toast } from '@pages/foundation/kit/toast'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { followAnsweredDialogs } from './after-dialog'
import { lineOf } from './typed-ahead'

// The wait before a dialog counts as failed is a timer, so the tests move the clock themselves.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  ['are given back once it has failed and stays open', false, [], ['Night came.']],
  ['go on to the text when it closes just after its button is ready', true, ['Night came.'], []],
])('words typed while a dialog stores %s', async (_, closes, goneOn, givenBack) => {
  document.body.innerHTML = '<div class="dialog" tabindex="-1"><button>Delete</button></div>'
  const dialog = document.querySelector<HTMLElement>('.dialog')!
  const button = document.querySelector('button')!
  // The spy outlives a case, so calls left from the one before are cleared.
  const notice = vi.spyOn(toast, 'warning').mockClear()
  const goOn = vi.fn()
  const end = followAnsweredDialogs(typed => goOn(lineOf(typed)))

  // The press has to come before the button is disabled: it is what makes the dialog and its
  // button the ones being followed.
  button.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
  button.disabled = true
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'N', bubbles: true }))
  // The key found no field, so a field that holds the typing has taken the focus by now.
  const field = document.activeElement as HTMLTextAreaElement
  field.value = 'Night came.'
  // Far longer than the 300 ms after which a dialog counts as failed, yet nothing is given back
  // while the button is disabled.
  await vi.advanceTimersByTimeAsync(1000)
  expect(notice).not.toHaveBeenCalled()
  button.disabled = false
  await vi.advanceTimersByTimeAsync(50)
  // Only 50 of the 300 ms have passed since the button was ready, so closing now still hands the
  // words on.
  if (closes) dialog.dataset.closed = ''
  await vi.advanceTimersByTimeAsync(1000)

  expect(goOn.mock.calls.flat()).toEqual(goneOn)
  expect(notice.mock.calls.map(([, options]) => options?.description)).toEqual(givenBack)
  // Takes the listeners off the window, which both cases share.
  end()
})
