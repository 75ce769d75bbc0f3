import { toast } from '@pages/foundation/kit/toast'
import { translate } from '@pages/foundation/texts/translate'
import { actionOfMark, markOfKeys } from './caret-keys'
import { copyWords } from './copy-words'
import { actsInText, EMPTY_PLACE, isForTextAfterClick } from './keys-for-text'

/** After this time nothing will take the letters any more: the page could not be loaded. */
const LONGEST_WAIT_MS = 20_000

/** Of words that are given back; all of them are copied. */
const LONGEST_SHOWN = 200

/**
 * What was typed, with each paste where it came. A line break stands alone, and is Enter; so does the mark of keys that
 * write nothing.
 */
export type Typed = readonly (string | DataTransfer)[]

type Hold = {
  /** The page of the text that the words are for; none for what is being made, and for a search. */
  path: string | undefined
  readonly field: HTMLTextAreaElement
  readonly pastes: DataTransfer[]
  /** Ends the catching of keys; the text stays until it is taken. */
  listeners: AbortController
  timer?: ReturnType<typeof setTimeout>
  takesFocus: boolean
  takesEnter?: boolean
  onTyped?: () => void
  onEscape?: () => void
  /** The words are for something new that has no page, or none yet: nothing else may have them. */
  isForNew?: boolean
  /** Has the focus again if nothing takes it. */
  cameFrom?: HTMLElement
}

/** The last one catches the keys. The others have words for texts that still load, after the writer went on. */
let holds: readonly Hold[] = []
let composingField: EventTarget | null = null
let keptKeys = ''

/** Private characters stand for pastes in the field, from this one on. */
const FIRST_PASTE = 0xe000
const PASTES_AND_BREAKS = /([\n\uE000-\uF8FF])/
const ENDS_WITH_MARK = /[\uE000-\uF8FF]$/

/** What is pressed there is nothing yet: the writer means what will be in its place. */
const TO_COME = '.loading-place, [data-to-come]'

/** In place of the page of a text that is still being made. */
const PAGE_TO_COME = 'to come'

/** They keep the focus until they have closed. */
const POPUP = '[role="menu"], [role="dialog"], [role="alertdialog"]'

/** These take the focus back from everything around them. */
const FOCUS_TRAP = ':is([data-slot="popover-content"], .dialog):not([data-closed])'

type HoldOptions = {
  /** The page of a text that is opened. */
  readonly path?: string | undefined
  /** For what is being made: nothing else can have the focus next. An opened page may never take it. */
  readonly takesFocus?: boolean
  /** Also from the button that has asked for this, which would answer a second Enter with its menu. */
  readonly takesEnter?: boolean
  /** The page that still shows may have the focus; the letters are not meant for it. */
  readonly leavesPage?: boolean
  /** Called with the first key: whoever types for a text wants to be in it. */
  readonly onTyped?: () => void
  /** For what can be cancelled before it is there. */
  readonly onEscape?: () => void
  /** Whatever takes the words will come, however long it takes. */
  readonly isSure?: boolean
}

/**
 * Keeps what a writer types while a page, a note or a name field is on its way. The letters go into a text
 * field that nobody sees, so that input methods, dead keys and corrections work as in any other.
 */
export function holdTyping({
  path,
  takesFocus = false,
  takesEnter,
  leavesPage,
  onTyped,
  onEscape,
  isSure,
}: HoldOptions = {}): void {
  if (leavesPage) leaveField()
  const held = currentHold(path)
  clearTimeout(held.timer)
  if (!isSure) held.timer = setTimeout(() => drop([held]), LONGEST_WAIT_MS)
  held.takesFocus ||= takesFocus
  held.takesEnter ??= takesEnter
  held.onTyped ??= onTyped
  held.onEscape ??= onEscape
  // an older text that is opened now was not what they were meant for
  if (takesFocus) held.field.value += keptKeys
  keptKeys = ''
  catchFocus()
}

/**
 * Keeps what is typed while something that a popup has asked for is stored: it is meant for the text below. The
 * popup stays open. Its field still gets Escape, and has the focus again if nothing takes the words. Returns a
 * function that gives them back, unless they were taken.
 */
export function holdTypingInPopup(asked = document.activeElement as HTMLElement): () => void {
  const held = currentHold(undefined)
  // the answer comes, however long it takes
  clearTimeout(held.timer)
  held.field.addEventListener('keydown', event => {
    event.stopPropagation()
    if (event.key === 'Escape') asked.dispatchEvent(new KeyboardEvent('keydown', event))
  })
  leadToField(held, asked)
  // a text that was opened meanwhile takes them
  return () => drop(holds.filter(hold => hold === held && !hold.path))
}

/** Lets a field keep what it holds: one that is removed with its page hears nothing of that. */
export function leaveField(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

/** Keeps a key for what is made next, while a menu still has to give the focus back first. */
export function keepKey(key: string): void {
  keptKeys = withKey(keptKeys, key)
}

function withKey(text: string, key: string): string {
  if (key === 'Backspace') return text.slice(0, -1)
  if (key === 'Enter') return `${text}\n`
  return key.length === 1 ? text + key : text
}

function currentHold(path: string | undefined): Hold {
  const last = holds.at(-1)
  const isCatching = last !== undefined && !last.listeners.signal.aborted
  // what is opened next goes on with the letters so far
  if (isCatching && !last.isForNew) last.path ??= path
  // an opened text takes the place of the one before; a search or a new note leaves that to come
  if (path) drop(holds.filter(held => held.path !== path && !held.isForNew))
  if (isCatching && !last.isForNew && last.path === path) return last
  last?.listeners.abort()
  if (!path) dropTyping()
  const listeners = catchKeys()
  const hold: Hold = { path, field: makeField(), pastes: [], listeners, takesFocus: false }
  holds = [...holds, hold]
  return hold
}

function catchKeys(): AbortController {
  const listeners = new AbortController()
  const options = { capture: true, signal: listeners.signal }
  window.addEventListener('keydown', onKeyDown, options)
  // a menu that closes gives the focus back to its button
  window.addEventListener('focusin', catchFocus, options)
  window.addEventListener('mousedown', onMouseDown, options)
  return listeners
}

function catchFocus(): void {
  const { activeElement } = document
  const hold = holds.at(-1)
  if (hold?.takesFocus && isIdle(activeElement) && !activeElement.closest(POPUP)) {
    leadToField(hold, activeElement)
  }
}

function onKeyDown(event: KeyboardEvent): void {
  const hold = holds.at(-1)
  if (!hold) return
  if (event.target === hold.field) {
    if (event.key === 'Tab') hold.listeners.abort()
    if (event.key === 'Escape') hold.onEscape?.()
  } else if (isForHold(event, hold) && isIdle(event.target)) {
    event.stopPropagation()
    leadToField(hold, event.target)
    hold.onTyped?.()
  } else return
  // its letter is on its way, and would lose the accent with the focus
  if (event.key === 'Dead') composingField = hold.field
  keepAction(event)
}

const isForHold = (event: KeyboardEvent, { path, takesEnter }: Hold) =>
  isForTextAfterClick(event) ||
  (path !== undefined && actsInText(event)) ||
  (takesEnter && event.key === 'Enter')

/** Keeps keys that write nothing: they act in the text that comes, at their place among the words. */
export function keepAction(event: KeyboardEvent): void {
  const hold = holds.at(-1)
  const mark = hold?.path && !event.isComposing && markOfKeys(event)
  if (!mark || takesBack(event, hold.field)) return
  event.preventDefault()
  // whoever holds the key down can't see yet where to stop
  if (event.repeat && actionOfMark(mark)?.[0] === 'delete') return
  hold.field.setSelectionRange(hold.field.value.length, hold.field.value.length)
  document.execCommand('insertText', false, mark)
}

/** Words that were just typed go from the field itself. */
const takesBack = ({ key }: KeyboardEvent, { value }: HTMLTextAreaElement) =>
  key === 'Backspace' && value !== '' && !ENDS_WITH_MARK.test(value)

/** What a press gives the focus to. */
const FOCUSABLE = 'a, button, input, textarea, select, label, [contenteditable], [tabindex]'

/** An empty place of the window, or one that shows nothing yet, takes no words. */
function isForPageToCome(pressed: EventTarget | null): boolean {
  if (!(pressed instanceof Element)) return false
  const place = pressed.closest(FOCUSABLE)
  return !place || place.matches(EMPTY_PLACE) || pressed.closest(TO_COME) !== null
}

/** Whoever presses a place goes on there. A double click still means what its first half has opened. */
function onMouseDown({ target, detail }: MouseEvent): void {
  const hold = holds.at(-1)
  if (!hold || detail > 1 || isForPageToCome(target)) return
  hold.listeners.abort()
  const button = (target as Element).closest('button:not([aria-haspopup]), [role="treeitem"]')
  if (button && hold.path) goOnAfterPress(hold)
}

/** The button of the sidebar, or a row that opens and closes, leaves the page on its way, and takes no words. */
function goOnAfterPress(hold: Hold): void {
  const { href } = location
  const goOn = () => {
    const isAwaited = holds.at(-1) === hold && location.href === href
    if (isAwaited && hold.listeners.signal.aborted) hold.listeners = catchKeys()
  }
  // a button that opens another page has changed the address by then
  window.addEventListener('click', () => setTimeout(goOn), { once: true })
}

function leadToField(to: Hold, from: HTMLElement): void {
  to.cameFrom = from
  const place = from.closest(FOCUS_TRAP) ?? document.body
  // a field that moves loses the focus
  if (to.field.parentElement !== place) place.append(to.field)
  to.field.focus({ preventScroll: true })
}

const isInField = ({ field }: Hold) => field === document.activeElement

/** Whether the writer types already, into a text that is still on its way; without a path, into what has none yet. */
export const isTypingHeld = (path?: string) =>
  holds.some(held => (held.isForNew ? undefined : held.path) === path && isInField(held))

/** Whether the next words are for something that is on its way. */
export const isTypingAwaited = () => holds.some(({ listeners }) => !listeners.signal.aborted)

export type TypedFor = { readonly path?: string | undefined; readonly typed: Typed }

/** What was typed for each text that has not come yet; a blank alone parts the words before and after it. */
export const typedForTexts = (): readonly TypedFor[] =>
  holds
    .map(held => ({ path: held.path, typed: typedInto(held) }))
    .filter(({ typed }) => typed.length > 0)

export const plainText = (part: Typed[number]) =>
  typeof part === 'string' ? part : part.getData('text/plain')

/** Nothing will take what was typed. */
export const dropTyping = (path?: string) => drop(holds.filter(held => held.path === path))

/** The writer has left the texts of all other paths before they came. What is still being made opens by itself. */
export const dropTypingExceptFor = (paths: readonly string[]) =>
  drop(holds.filter(({ path, isForNew }) => path && !isForNew && !paths.includes(path)))

function drop(dropped: readonly Hold[]): void {
  const cameFrom = dropped.find(isInField)?.cameFrom
  const typed = dropped.flatMap(typedInto)
  dropped.forEach(endHold)
  cameFrom?.focus({ preventScroll: true })
  giveBack(typed)
}

/** What open notices say; the writer may close the window before looking at them. */
const notices = new Set<{ readonly words: string }>()

export const wordsInNotices = (): readonly string[] => [...notices].map(({ words }) => words)

/** Words that were not seen yet are not thrown away unseen. */
export function giveBack(typed: Typed): void {
  const words = lineOf(typed).trim()
  if (!words) return
  const notice = { words }
  notices.add(notice)
  toast.warning(translate('editor.typedAhead.notTaken'), {
    description: words.length > LONGEST_SHOWN ? `${words.slice(0, LONGEST_SHOWN)}…` : words,
    persists: true,
    onClose: () => notices.delete(notice),
    action: {
      label: translate('editor.contextMenu.copy'),
      onClick: () => void copyWords(words).catch(() => giveBack(typed)),
    },
  })
}

function endHold(held: Hold): void {
  clearTimeout(held.timer)
  held.listeners.abort()
  held.field.remove()
  holds = holds.filter(other => other !== held)
}

/**
 * Hands over what was typed for the text of this path, or else for what was made, to whatever takes the focus
 * now. Waits for the end of a word that an input method still composes.
 */
export function takeTyping(take: (typed: Typed) => void, path?: string): void {
  const taken = holds.filter(held => held.path === path)
  const composing = taken.find(({ field }) => field === composingField)
  if (composing) {
    composing.field.addEventListener(
      'compositionend',
      () => setTimeout(() => takeTyping(take, path)),
      { once: true },
    )
    return
  }
  const typed = taken.flatMap(typedInto)
  taken.forEach(endHold)
  take(path ? typed : [...typed, ...takeKeptKeys()])
}

function takeKeptKeys(): Typed {
  const keys = partsOf(keptKeys)
  keptKeys = ''
  return keys
}

const partsOf = (text: string) => text.split(PASTES_AND_BREAKS).filter(Boolean)

const typedInto = ({ field, pastes }: Hold): Typed =>
  partsOf(field.value).map(part => pastes[part.charCodeAt(0) - FIRST_PASTE] ?? part)

/** For what the first of the typed keys have led to. */
export function typeOn(typed: Typed): void {
  const held = holds.at(-1)
  if (!held) {
    giveBack(typed)
    return
  }
  const toText = (part: Typed[number]) => (typeof part === 'string' ? part : markFor(part, held))
  held.field.value += typed.map(toText).join('')
}

/** The same for keys that were pressed before anything listened. */
export function pressOn(keys: readonly string[]): void {
  const field = holds.at(-1)?.field
  if (field) field.value = keys.reduce(withKey, field.value)
}

/** For a field of one line, where a paste is never Enter. */
export const lineOf = (typed: Typed): string =>
  typed
    .filter(part => typeof part !== 'string' || !actionOfMark(part))
    .map(part => (typeof part === 'string' ? part : plainText(part).replace(/\s*\n\s*/g, ' ')))
    .join('')

/** Makes something whose editor or name field will take the focus. `pathOf` tells the page of a new text. */
export async function withTypingHeld<Made>(
  make: () => Promise<Made>,
  pathOf?: (made: Made) => string,
): Promise<Made> {
  holdTyping({ takesFocus: true })
  const held = holds.at(-1)!
  held.isForNew = true
  if (pathOf) held.path = PAGE_TO_COME
  try {
    const made = await make()
    if (pathOf) Object.assign(held, { path: pathOf(made), isForNew: false })
    return made
  } catch (error) {
    drop(holds.filter(hold => hold === held))
    throw error
  }
}

function makeField(): HTMLTextAreaElement {
  const field = document.createElement('textarea')
  field.className = 'sr-only'
  field.dataset.typedAhead = ''
  field.ariaLabel = translate('editor.placeholders.start')
  field.addEventListener('compositionstart', () => {
    composingField = field
  })
  field.addEventListener('compositionend', () => {
    composingField = null
  })
  field.addEventListener('input', endDeadKey)
  field.addEventListener('blur', endDeadKey)
  field.addEventListener('keydown', keepFromDialog)
  field.addEventListener('paste', keepPaste)
  field.addEventListener('beforeinput', keepPasteWhole)
  document.body.append(field)
  return field
}

/** On Linux and Windows a dead key and its letter are no composition to the browser. */
function endDeadKey(event: Event): void {
  const { target } = event
  const isComposing = event instanceof InputEvent && event.isComposing
  if (target === composingField && !isComposing) target?.dispatchEvent(new Event('compositionend'))
}

/** A dialog that is about to close may have keys of its own, such as a space that plays a history. */
function keepFromDialog(event: KeyboardEvent): void {
  const { key, target, ctrlKey, altKey, metaKey } = event
  const isInDialog = target instanceof Element && target.closest(FOCUS_TRAP) !== null
  const isShortcut = ctrlKey || altKey || metaKey || ['Escape', 'Tab'].includes(key)
  if (isInDialog && !isShortcut) event.stopPropagation()
}

/** As one character, a long paste costs nothing and keeps its formatting. */
function keepPaste(event: ClipboardEvent): void {
  event.preventDefault()
  const hold = holds.find(({ field }) => field === event.target)
  // nothing to paste takes no place, nor that of selected words
  if (!hold || !event.clipboardData?.types.length) return
  // unlike a value that is set, it can be undone
  document.execCommand('insertText', false, markFor(copyOf(event.clipboardData), hold))
}

/** Backspace would take a whole paste away, which the writer may have cut elsewhere. */
function keepPasteWhole(event: InputEvent): void {
  const { value, selectionStart, selectionEnd } = event.target as HTMLTextAreaElement
  const isBehindPaste =
    selectionStart === selectionEnd && ENDS_WITH_MARK.test(value.slice(0, selectionStart))
  if (isBehindPaste && event.inputType.startsWith('delete')) event.preventDefault()
}

const markFor = (paste: DataTransfer, { pastes }: Hold) =>
  String.fromCharCode(FIRST_PASTE + pastes.push(paste) - 1)

/** What comes with an event can't be read after it. */
function copyOf(data: DataTransfer): DataTransfer {
  const copy = new DataTransfer()
  for (const type of data.types) if (type !== 'Files') copy.setData(type, data.getData(type))
  for (const file of data.files) copy.items.add(file)
  return copy
}

/** Whether letters typed there go nowhere. */
const isIdle = (target: EventTarget | null): target is HTMLElement =>
  target instanceof HTMLElement &&
  !target.isContentEditable &&
  !target.matches('input, textarea, select')
