// @vitest-environment happy-dom
import { toast } from '@pages/foundation/kit/toast'
import { expect, onTestFinished, test, vi } from 'vitest'
import { followRefusedWords } from './refused-words'
import { followUntakenWords } from './untaken-words'

// The number is how many characters the field keeps. With 6 it holds "The se" and drops the rest,
// yet the whole sentence is given back, not only the part that is missing. A single x is too
// little to count as words.
test.each([
  ['for numbers gives all words back', 0, 'The sea rose.', ['The sea rose.']],
  ['that is full gives them back with those that it took', 6, 'The sea rose.', ['The sea rose.']],
  ['with room for all keeps them', 99, 'The sea rose.', []],
  ['keeps letters that begin with a dead key', 99, 'A ^ôle rose.', []],
  ['for numbers ignores a slip', 0, 'x', []],
  ['that leaves out only a blank before the first letter keeps them', 99, ' Sea bird', []],
])('a field %s', async (_, room, words, givenBack) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  onTestFinished(followRefusedWords())
  const notice = vi.spyOn(toast, 'warning').mockClear()
  document.body.innerHTML = '<input>'
  const field = document.querySelector('input')!
  field.focus()
  for (const letter of words) {
    // A dead key sends its keydown but writes nothing; the accented letter then comes as a key of
    // its own.
    const isDead = letter === '^'
    const key = isDead ? 'Dead' : letter
    field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
    // on a busy machine the letter follows its key only some time later
    await vi.advanceTimersByTimeAsync(20)
    // Setting the value by script fires no input event, so here each letter is judged at the next
    // key or when the pause runs out. The trim plays a field that refuses a leading blank.
    if (!isDead) field.value = (field.value + letter).trimStart().slice(0, room)
    // The caret must stand without a selection, for a letter typed over selected text is not
    // judged.
    field.setSelectionRange(field.value.length, field.value.length)
    await vi.advanceTimersByTimeAsync(50)
  }
  // Long enough for the pause after the last key to end, which is when words are given back.
  await vi.advanceTimersByTimeAsync(2000)
  expect(notice.mock.calls.map(([, options]) => options?.description)).toEqual(givenBack)
})

// Each input event sets a timer that runs only after the next key has come, but before that key's
// letter. It must then decide nothing: the field is still unchanged for the new key, which would
// look like a refusal.
test('letters that come after a delay of their keys are not taken for refused', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  onTestFinished(followRefusedWords())
  const notice = vi.spyOn(toast, 'warning').mockClear()
  document.body.innerHTML = '<input>'
  const field = document.querySelector('input')!
  for (const key of 'The sea rose.') {
    field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
    // what waits since the letter before comes between this key and its letter
    await vi.advanceTimersByTimeAsync(5)
    field.value += key
    field.dispatchEvent(new InputEvent('input', { bubbles: true }))
  }
  await vi.advanceTimersByTimeAsync(2000)
  expect(notice).not.toHaveBeenCalled()
})

// Both watchers listen at the same time, so a sentence that each of them collected would bring two
// notices.
test('words typed on a slider, which is no field for them, are given back once', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  onTestFinished(followRefusedWords())
  onTestFinished(followUntakenWords())
  const notice = vi.spyOn(toast, 'warning').mockClear()
  document.body.innerHTML = '<input type="range">'
  const slider = document.querySelector('input')!
  for (const key of 'The sea rose.') {
    slider.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
    await vi.advanceTimersByTimeAsync(50)
  }
  await vi.advanceTimersByTimeAsync(2000)
  expect(notice).toHaveBeenCalledOnce()
})
