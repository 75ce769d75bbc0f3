// @vitest-environment happy-dom
import { toast } from '@pages/foundation/kit/toast'
import { expect, onTestFinished, test, vi } from 'vitest'
import { followUntakenWords } from './untaken-words'

test.each([
  ['presses it as the first key', [], true],
  ['presses it a while after a slip', ['x', 'pause'], true],
  ['presses it when Tab came before', ['x', 'Tab'], true],
  ['presses it after a shortcut of the page', ['v'], true],
  ['does not press it among typed words', ['T', 'h', 'e'], false],
])('a blank on a button %s', (_, keys, expected) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  onTestFinished(followUntakenWords())
  document.body.innerHTML = '<button></button>'
  const button = document.querySelector('button')!
  button.addEventListener('keydown', event => event.key === 'v' && event.preventDefault())
  button.focus()
  const press = (key: string) =>
    button.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  for (const key of keys) {
    if (key === 'pause') vi.advanceTimersByTime(2000)
    else press(key)
  }
  expect(press(' ')).toBe(expected)
})

test.each([
  ['begins the words that follow', ['Shift', 'S'], 0],
  ['presses it if none follow', [], 1],
  ['presses it at once for another blank, which does the same', [' '], 2],
])('a blank on a switch that has the focus after a press %s', (_, keys, presses) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  onTestFinished(followUntakenWords())
  const onClick = vi.fn()
  document.body.innerHTML = '<button>Settings</button><span role="switch" tabindex="0"></span>'
  const control = document.querySelector('span')!
  control.addEventListener('click', onClick)
  document.querySelector('button')!.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  control.focus()
  const press = (key: string) =>
    control.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  expect(press(' ')).toBe(false)
  for (const key of keys) press(key)
  vi.runAllTimers()
  expect(onClick).toHaveBeenCalledTimes(presses)
})

test.each([
  ['goes on with the name of an entry', 'source', true],
  ['does not open it among typed words', 'the', false],
])('a blank on a closed list %s', (_, typed, expected) => {
  onTestFinished(followUntakenWords())
  document.body.innerHTML = '<button role="combobox">Source Serif</button>'
  const list = document.querySelector('button')!
  list.focus()
  const press = (key: string) =>
    list.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  press('Tab')
  for (const letter of typed) press(letter)
  expect(press(' ')).toBe(expected)
})

test.each([
  ['the pointer has led to', 'pointerdown', []],
  ['the keyboard has led to', 'keydown', ['S', 'e', 'a']],
])('a closed list that %s chooses by these letters', (_, led, expected) => {
  onTestFinished(followUntakenWords())
  document.body.innerHTML = '<button role="combobox">Default</button>'
  const list = document.querySelector('button')!
  const chosenBy: string[] = []
  list.addEventListener('keydown', ({ key }) => chosenBy.push(key))
  document.body.dispatchEvent(
    led === 'keydown'
      ? new KeyboardEvent(led, { key: 'Tab', bubbles: true })
      : new Event(led, { bubbles: true }),
  )
  list.focus()
  for (const key of 'Sea') list.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  expect(chosenBy).toEqual(expected)
})

test.each([
  ['goes on with the name of an entry', 'new', true],
  ['chooses the entry that the same letter has gone on to', 'nn', true],
  ['chooses the entry that a later letter has found', 'n r', true],
  ['chooses nothing behind a word, though an entry begins with each of its letters', 'red', false],
])('a blank in an open menu %s', (_, typed, expected) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  onTestFinished(followUntakenWords())
  const entries = ['New folder', 'Rename', 'Exclude', 'Delete']
  const buttons = entries.map(name => `<button role="menuitem">${name}</button>`)
  document.body.innerHTML = `<div class="menu">${buttons.join('')}</div>`
  const entry = document.querySelector('button')!
  entry.focus()
  const press = (key: string) => {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })
    Object.defineProperty(event, 'timeStamp', { value: Date.now() })
    return entry.dispatchEvent(event)
  }
  for (const letter of typed) {
    if (letter === ' ') vi.advanceTimersByTime(1000)
    else press(letter)
  }
  expect(press(' ')).toBe(expected)
})

test('a blank behind an entry that closes its menu is for what the entry has asked for', () => {
  onTestFinished(followUntakenWords())
  document.body.innerHTML = '<div class="popup menu"><div role="menuitem">Add note</div></div>'
  const entry = document.querySelector('[role]')!
  entry.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  const blank = new KeyboardEvent('keydown', { key: ' ', bubbles: true, cancelable: true })
  expect(entry.dispatchEvent(blank)).toBe(true)
})

test.each(['Enter', 'Escape'])(
  'a blank after %s in the name field of an entry does not open it again',
  key => {
    onTestFinished(followUntakenWords())
    document.body.innerHTML =
      '<div class="menu"><div role="menuitem" aria-haspopup="dialog">Rename</div></div><div class="popup"><input></div>'
    const press = (place: string, key: string) =>
      document
        .querySelector(place)!
        .dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
    expect(press('[role]', ' ')).toBe(true)
    press('input', key)
    expect(press('[role]', ' ')).toBe(false)
  },
)

test.each([
  ['are given back once Escape closes it', 'Escape', ['The sea']],
  ['are none if they lead to the next choice', 'press', []],
])('words typed after a choice in a menu with a filter %s', (_, leave, givenBack) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  onTestFinished(followUntakenWords())
  const notice = vi.spyOn(toast, 'warning').mockClear()
  document.body.innerHTML =
    '<div class="popup menu"><input value="Fo"><div role="menuitemcheckbox" tabindex="0">Fog</div></div>'
  const filter = document.querySelector('input')!
  const entry = document.querySelector<HTMLElement>('[role]')!
  const press = (place: HTMLElement, key: string) =>
    place.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  entry.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  entry.focus()
  expect(press(entry, ' ')).toBe(false)
  filter.focus()
  filter.value += ' The sea'
  filter.dispatchEvent(new Event('input', { bubbles: true }))
  if (leave === 'press') entry.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  else press(filter, leave)
  document.body.innerHTML = ''
  vi.runAllTimers()
  expect(notice.mock.calls.map(([, options]) => options?.description)).toEqual(givenBack)
})

test.each([
  ['a button', '<button></button>'],
  ['a name field that still stores', '<input readonly>'],
  ['a name field whose menu fades', '<input data-closed>'],
])(
  'words on %s are given back and press nothing, though its popup keeps its keys to itself',
  (_, control) => {
    vi.useFakeTimers()
    onTestFinished(() => void vi.useRealTimers())
    onTestFinished(followUntakenWords())
    const notice = vi.spyOn(toast, 'warning')
    document.body.innerHTML = `<div>${control}</div>`
    const popup = document.querySelector('div')!
    popup.addEventListener('keydown', event => event.stopPropagation())
    const focused = popup.firstElementChild as HTMLElement
    focused.focus()
    const press = (key: string) =>
      focused.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
    expect([...'The sea'].map(press)).toEqual([true, true, true, false, true, true, true])
    vi.runAllTimers()
    expect(notice.mock.calls[0]?.[1]?.description).toBe('The sea')
  },
)

test('a letter that a menu hands from an entry to its filter is typed once', () => {
  onTestFinished(followUntakenWords())
  const insert = vi.fn()
  document.execCommand = insert
  document.body.innerHTML = '<div class="menu"><button role="menuitem">Fog</button></div><input>'
  const [entry, filter] = [document.querySelector('button')!, document.querySelector('input')!]
  entry.focus()
  const onKeyDown = () => filter.focus()
  entry.addEventListener('keydown', onKeyDown)
  entry.dispatchEvent(new KeyboardEvent('keydown', { key: 'W', bubbles: true }))
  filter.dispatchEvent(
    new InputEvent('beforeinput', { inputType: 'insertText', data: 'W', bubbles: true }),
  )
  expect(insert).not.toHaveBeenCalled()
})

test('a blank among the words of a title is typed', () => {
  onTestFinished(followUntakenWords())
  document.body.innerHTML = '<div contenteditable="plaintext-only" tabindex="0"></div>'
  const title = document.querySelector('div')!
  title.focus()
  const press = (key: string) =>
    title.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  expect(['T', 'h', 'e', ' '].map(press)).toEqual([true, true, true, true])
})

test.each([
  ['go before the rest that a text takes', false, undefined, ' The sea', []],
  ['go there also from a field that took them', true, undefined, ' The sea', []],
  ['are given back when a press has led to the text', false, 'pointerdown', 'a', ['The se']],
])('words typed while a menu stores a name %s', (_, takes, pressed, written, givenBack) => {
  onTestFinished(followUntakenWords())
  const notice = vi.spyOn(toast, 'warning').mockClear()
  document.body.innerHTML = '<div class="popup"><input value="Fog"></div><textarea></textarea>'
  document.execCommand = (_command, _ui, words = '') => {
    text.value += words
    return true
  }
  const name = document.querySelector('input')!
  const text = document.querySelector('textarea')!
  const press = (key: string) =>
    document.activeElement!.dispatchEvent(
      new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }),
    )
  name.focus()
  press('Enter')
  name.readOnly = !takes
  for (const letter of ' The se') {
    press(letter)
    if (!takes) continue
    name.value += letter
    name.dispatchEvent(new Event('input', { bubbles: true }))
  }
  name.parentElement!.remove()
  text.focus()
  if (pressed) text.dispatchEvent(new Event(pressed, { bubbles: true }))
  press('a')
  const input = { inputType: 'insertText', data: 'a', bubbles: true, cancelable: true }
  if (text.dispatchEvent(new InputEvent('beforeinput', input))) text.value += 'a'
  expect(text.value).toBe(written)
  expect(notice.mock.calls.map(([, options]) => options?.description)).toEqual(givenBack)
})
