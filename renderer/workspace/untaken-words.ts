import { isLetter } from './keys-for-text'
import { giveBack, isTypingAwaited } from './typed-ahead'

/** Who writes goes on sooner. After that, a blank presses the button that has the focus again. */
const LONGEST_PAUSE_MS = 1500

/** A letter by itself is a slip, or a shortcut that this page does not have. */
export const isProse = (words: string) =>
  /\p{L}\S*\s+\S*\p{L}/u.test(words) && words.trim().length > 3

/** Takes letters as text, or as keys of its own. A name field is read-only while it stores, and takes none. */
const FIELD = `
  [contenteditable]:not([contenteditable="false"]), textarea, select, video, audio,
  input:not([type="range"], [type="checkbox"], [type="radio"], [readonly])`

/** The name field of a menu keeps the focus until the menu has faded, and loses what comes then. */
const isField = (element: EventTarget | null) =>
  !(element instanceof Element) || (element.matches(FIELD) && !element.closest('[data-closed]'))

/** Takes letters as the beginning of an entry. */
const SEARCHED = '[role="menu"], [role="listbox"]'

/** Presses the entry that has the focus with a blank, once no entry begins with what was typed. */
const MENU = ':is(.menu, [role="listbox"]):not([data-closed], :has([placeholder]))'

/** A closed list chooses among its entries by what is typed, blanks included, and then shows the chosen one. */
function isChosenBy(typed: string): boolean {
  const chosen = document.activeElement?.closest('button[role="combobox"]')?.textContent
  return chosen?.trim().toLowerCase().startsWith(typed.trim().toLowerCase()) ?? false
}

function hasEntry(menu: Element, typed: string): boolean {
  const entries = [...menu.querySelectorAll('[role^="menuitem"], [role="option"]')]
  const beginsWith = (begin: string) =>
    entries.some(entry => entry.textContent.trim().toLowerCase().startsWith(begin.toLowerCase()))
  // another search may begin with each letter
  return beginsWith(typed) || beginsWith(typed.slice(-1))
}

let words = ''
/** Without the letters that a page has taken as its shortcuts, such as the tools of a map. */
let untaken = ''

/** What was typed a moment ago where nothing takes it, and has not been given back yet. */
export const untakenWords = (): readonly string[] =>
  isProse(untaken) && !isChosenBy(words) ? [words] : []

/**
 * Gives words back that were typed where nothing takes them, such as on a button that was just pressed: a writer
 * who looks at the keys would never learn of it. A blank or Enter among them presses nothing. Returns a function
 * that ends this.
 */
export function followUntakenWords(): () => void {
  let pause: ReturnType<typeof setTimeout> | undefined
  /** The key that is down was kept from the button, which may wait for its end. */
  let keptKey: string | null = null
  let undecided: KeyboardEvent | null = null

  const end = () => {
    clearTimeout(pause)
    for (const typed of untakenWords()) giveBack([typed])
    words = ''
    untaken = ''
  }
  const add = (letter: string, isTaken = false) => {
    words += letter
    if (!isTaken) untaken += letter
    clearTimeout(pause)
    pause = setTimeout(end, LONGEST_PAUSE_MS)
  }

  const onKeyDown = (event: KeyboardEvent) => {
    const { key, target } = event
    if (isField(target) || isTypingAwaited()) return
    decide()
    if ((key === ' ' && untaken.trim()) || (key === 'Enter' && isProse(untaken))) {
      if (!isChosenBy(words)) {
        keptKey = key
        keepFromButton(event)
      }
      return add(key === ' ' ? key : '\n')
    }
    if (key === 'Backspace') words = words.slice(0, -1)
    else if (['Escape', 'Tab'].includes(key) || key.startsWith('Arrow')) end()
    const menu = (target as Element).closest(MENU)
    if (menu && isLetter(event)) return add(key, hasEntry(menu, words + key))
    if (key === ' ') {
      // behind all others, which may lead it to a text
      window.removeEventListener('keydown', keepTreeStill)
      window.addEventListener('keydown', keepTreeStill, { once: true })
    }
    if (!isLetter(event) || key === 'Dead' || event.repeat) return
    undecided = event
    setTimeout(decide)
  }
  /** A letter counts once all others have seen it: they may still take it or lead it to a text, or only stop it. */
  const decide = () => {
    if (!undecided) return
    const { key, target, defaultPrevented } = undecided
    undecided = null
    const { activeElement } = document
    if (isField(activeElement) || activeElement?.closest(SEARCHED)) return
    // a button that is busy takes every key, and the tree every blank
    add(key, defaultPrevented && key !== ' ' && !(target as Element).ariaDisabled)
  }
  const onKeyUp = (event: KeyboardEvent) => {
    if (event.key !== keptKey) return
    keptKey = null
    keepFromButton(event)
  }

  const listeners = new AbortController()
  const options = { capture: true, signal: listeners.signal }
  window.addEventListener('keydown', onKeyDown, options)
  window.addEventListener('keyup', onKeyUp, options)
  window.addEventListener('pointerdown', end, options)
  return () => {
    listeners.abort()
    end()
  }
}

/** A blank would scroll the tree. */
function keepTreeStill(event: KeyboardEvent): void {
  const isInTree = document.activeElement?.matches('[role="treeitem"]')
  if (event.key === ' ' && isInTree) event.preventDefault()
}

function keepFromButton(event: KeyboardEvent): void {
  event.preventDefault()
  event.stopPropagation()
}
