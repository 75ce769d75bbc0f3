import { isLetter, movesFocus, wasLedByPointer } from './keys-for-text'
import { giveBack, isTypingAwaited } from './typed-ahead'

/** Who writes goes on sooner. After that, a blank presses the button that has the focus again. */
export const LONGEST_PAUSE_MS = 1500

/** After this time a menu searches its entries for the next letter alone. */
const SEARCH_PAUSE_MS = 750

/** A popup has begun to close by then. */
const LONGEST_FADE_MS = 300

/** A letter by itself is a slip, or a shortcut that this page does not have. */
export const isProse = (words: string) =>
  /\p{L}\S*\s+\S*\p{L}/u.test(words) && words.trim().length > 3

/** Takes letters as text, or as keys of its own. A name field is read-only while it stores, and takes none. */
export const FIELD = `
  [contenteditable]:not([contenteditable="false"]), textarea, select, video, audio,
  input:not([type="range"], [type="checkbox"], [type="radio"], [readonly])`

/** The name field of a menu keeps the focus until the menu has faded, and loses what comes then. */
const isField = (element: EventTarget | null) =>
  !(element instanceof Element) || (element.matches(FIELD) && !element.closest('[data-closed]'))

/** Takes letters as the beginning of an entry. */
const SEARCHED = '[role="menu"], [role="listbox"]'

/** Presses the entry that has the focus with a blank, once no entry begins with what was typed. */
const MENU = ':is(.menu, [role="listbox"]):not([data-closed], :has([placeholder]))'

const ENTRY = '[role^="menuitem"], [role="option"]'

/** Others close their menu, which hands the next keys on to what they have asked for. */
const STAYS_OPEN = '[role="menuitemcheckbox"]:not([data-closed] *)'

/** What a blank presses; it picks up what can be moved, which a click does not. */
const PRESSED_BY_BLANK = `
  button:not([role^="menuitem"], [aria-describedby^="DndDescribedBy"]), [type="checkbox"], [type="radio"],
  [role="switch"], [role="checkbox"], [role="radio"], [role="menuitem"][aria-haspopup], ${STAYS_OPEN}`

/** A button that is busy takes every key, and so does that of a menu until the menu has closed. */
const TAKES_ALL = '[aria-disabled], [aria-haspopup="menu"]'

/** A blank before one of these was no beginning of a word. */
const BEGINS_NO_WORD = /^( |Enter|Escape|Tab|Arrow.*)$/

/** Who writes a blank at the beginning has pressed the first letter by then. */
const LONGEST_LETTER_MS = 400

const CLOSED_LIST = 'button[role="combobox"]'

/**
 * A closed list chooses among its entries by what is typed, blanks included, and then shows the chosen one. That is
 * for who came to it by keyboard: after a press of the pointer, it only has the focus because its popup has opened.
 */
function isChosenBy(typed: string): boolean {
  if (wasLedByPointer()) return false
  const chosen = document.activeElement?.closest(CLOSED_LIST)?.textContent
  return chosen?.trim().toLowerCase().startsWith(typed.trim().toLowerCase()) ?? false
}

function hasEntry(menu: Element, typed: string): boolean {
  const entries = [...menu.querySelectorAll(ENTRY)]
  // the same letter again goes on to the next entry
  const begin = typed.replace(/^(.)\1+$/, '$1').toLowerCase()
  return entries.some(entry => entry.textContent.trim().toLowerCase().startsWith(begin))
}

const isShortcut = (event: KeyboardEvent) => (event.ctrlKey || event.metaKey) && !isLetter(event)

let words = ''
/** Without the letters that a page has taken as its shortcuts, such as the tools of a map. */
let untaken = ''

/** What was typed a moment ago where nothing takes it, and has not been given back yet. */
export const untakenWords = (): readonly string[] =>
  isProse(untaken) && !isChosenBy(words) ? [words] : []

/** Such as a menu's name field. What is typed while a dialog stores is followed by `followAnsweredDialogs`. */
const isFieldOfPopup = (target: EventTarget | null): target is HTMLInputElement =>
  target instanceof HTMLInputElement && target.closest('.popup') !== null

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
  /** Where among the words a menu has begun its search, and when it got its last letter. */
  let search = { start: 0, time: 0 }
  /** The field of a popup since Enter or a press on an entry, with what it held by then, and what came later. */
  let answered: { readonly field: HTMLInputElement; readonly name: string; late: string } | null =
    null
  /**
   * When the writer last pressed something with the pointer, or ended a name in a popup. Neither has chosen what
   * has the focus since, such as the first switch of a popup that has opened.
   */
  let endOfStep = Number.NEGATIVE_INFINITY
  /** A blank that was pressed there: it begins the next words, or else presses what has the focus. */
  let firstBlank: { readonly target: HTMLElement; readonly timer: number } | null = null

  /** What was typed while a popup stored its name is gone with it. */
  const takeLateWords = () => {
    if (!answered || (answered.field.isConnected && isField(answered.field))) return
    words += answered.late
    untaken += answered.late
    answered = null
  }
  const end = () => {
    clearTimeout(pause)
    takeLateWords()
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

  const pressWithFirstBlank = () => {
    const pressed = firstBlank?.target
    forgetFirstBlank()
    if (!pressed || pressed !== document.activeElement) return
    end()
    pressed.click()
  }
  const forgetFirstBlank = () => {
    clearTimeout(firstBlank?.timer)
    firstBlank = null
  }

  const onKeyDown = (event: KeyboardEvent) => {
    const { key, target } = event
    if (!BEGINS_NO_WORD.test(key)) forgetFirstBlank()
    else if (!event.repeat) pressWithFirstBlank()
    if (movesFocus(event)) endOfStep = Number.NEGATIVE_INFINITY
    takeLateWords()
    if (isFieldOfPopup(target) && isField(target)) {
      if (['Enter', 'Escape'].includes(key)) endOfStep = event.timeStamp
      if (key === 'Enter') answered = { field: target, name: target.value, late: '' }
      else if (['Escape', 'Tab'].includes(key)) leaveAnswered()
    }
    if (isField(target) || isTypingAwaited()) return
    decide()
    // the next words are for what these keys open
    if (isShortcut(event) || (key === 'Enter' && !isProse(untaken))) end()
    if (key === ' ' && !words.trim() && isAfterStep(event)) {
      keptKey = key
      keepFromButton(event)
      if (event.repeat) return
      firstBlank = {
        target: target as HTMLElement,
        timer: window.setTimeout(pressWithFirstBlank, LONGEST_LETTER_MS),
      }
      return add(key)
    }
    if ((key === ' ' && untaken.trim()) || (key === 'Enter' && isProse(untaken))) {
      if (!isChosenBy(words)) {
        keptKey = key
        keepFromButton(event)
      }
      return add(key === ' ' ? key : '\n')
    }
    if (key === 'Backspace') {
      if (words === untaken) untaken = untaken.slice(0, -1)
      words = words.slice(0, -1)
    }
    if (['Escape', 'Tab'].includes(key) || key.startsWith('Arrow')) end()
    if (key === ' ') {
      // behind all others, which may lead it to a text
      window.removeEventListener('keydown', keepTreeStill)
      window.addEventListener('keydown', keepTreeStill, { once: true })
    }
    const isReadOnly = (target as Element).matches('[readonly]')
    const isWritten = isLetter(event) || (isReadOnly && key === ' ')
    // it chooses an entry that was searched by name; words that go on after it stay whole
    if (key === ' ' && !isWritten && words) add(key, true)
    if (!isWritten || key === 'Dead' || event.repeat) return
    const isKeptFromList = wasLedByPointer() && (target as Element).matches(CLOSED_LIST)
    if (isKeptFromList) event.stopPropagation()
    // no one else takes it, and the next key may come before the timer
    if (isReadOnly || isKeptFromList) return add(key)
    undecided = event
    setTimeout(decide)
  }
  /** A letter counts once all others have seen it: they may still take it or lead it to a text, or only stop it. */
  const decide = () => {
    if (!undecided) return
    const { key, target, defaultPrevented, timeStamp } = undecided
    undecided = null
    const { activeElement } = document
    // the filter of a menu takes the letters from its entries
    if (isField(activeElement)) return
    const menu = (target as Element).closest(MENU)
    if (menu) {
      const goesOn = words !== '' && timeStamp - search.time < SEARCH_PAUSE_MS
      search = { start: goesOn ? search.start : words.length, time: timeStamp }
      return add(key, hasEntry(menu, words.slice(search.start) + key))
    }
    if (activeElement?.closest(SEARCHED)) return
    // the tree takes every blank
    add(key, defaultPrevented && key !== ' ' && !(target as Element).matches(TAKES_ALL))
  }
  const onInput = ({ target }: Event) => {
    if (!answered || target !== answered.field || !isField(target)) return
    const { value } = answered.field
    answered.late = value.startsWith(answered.name) ? value.slice(answered.name.length) : ''
    clearTimeout(pause)
    pause = setTimeout(endOnceClosed, LONGEST_PAUSE_MS)
  }
  const endOnceClosed = () => {
    end()
    if (answered?.late) pause = setTimeout(endOnceClosed, LONGEST_PAUSE_MS)
  }
  const onPress = ({ target, timeStamp }: PointerEvent) => {
    forgetFirstBlank()
    end()
    endOfStep = timeStamp
    const entry = (target as Element).closest(ENTRY)
    if (!entry) return leaveAnswered()
    // what was typed by now has led to this entry
    answered = null
    if (!entry.matches(STAYS_OPEN)) return
    const field = entry.closest('.popup')?.querySelector('input')
    if (field) answered = { field, name: field.value, late: '' }
  }
  const isAfterStep = ({ target, timeStamp }: KeyboardEvent) =>
    (target as Element).matches(PRESSED_BY_BLANK) && timeStamp - endOfStep < LONGEST_PAUSE_MS
  /** What was typed into the filter of a menu that stayed open goes with it, too. */
  const leaveAnswered = () => {
    const left = answered
    answered = null
    if (!left || !isProse(left.late)) return
    setTimeout(() => {
      if (!left.field.isConnected || !isField(left.field)) giveBack([left.late])
    }, LONGEST_FADE_MS)
  }
  const onKeyUp = (event: KeyboardEvent) => {
    if (event.key !== keptKey) return
    keptKey = null
    keepFromButton(event)
  }
  /** A popup that has stored and faded gives the focus back amid a sentence: its beginning goes there too. */
  const onBeforeInput = (event: InputEvent) => {
    takeLateWords()
    if (!untaken || !isField(event.target)) return
    const begin = words === untaken && event.inputType === 'insertText' ? words : ''
    if (!begin) return end()
    words = ''
    untaken = ''
    event.preventDefault()
    document.execCommand('insertText', false, begin + event.data)
  }

  const listeners = new AbortController()
  const options = { capture: true, signal: listeners.signal }
  window.addEventListener('keydown', onKeyDown, options)
  window.addEventListener('keyup', onKeyUp, options)
  window.addEventListener('input', onInput, options)
  window.addEventListener('beforeinput', onBeforeInput, options)
  window.addEventListener('pointerdown', onPress, options)
  return () => {
    listeners.abort()
    forgetFirstBlank()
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
