import { isDialogOpen } from '@pages/workspace/after-dialog'
import {
  EMPTY_PLACE,
  isForText,
  isForTextAfterClick,
  leadsThroughText,
  wasLedByPointer,
} from '@pages/workspace/keys-for-text'
import { isTypingAwaited } from '@pages/workspace/typed-ahead'
import { OPEN_POPUP } from '@pages/workspace/writer-place'
import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { focusText } from '../../host/keys'
import { pageOf } from '../../host/scroller'
import { letCaretMove } from './caret-to-start'

/**
 * A writer presses a button beside the text, or opens a menu in it, closes what has opened, and types on. The
 * focus is on the button by then, or nowhere: the letters would be lost, and a space would press it again.
 */
export const BackToText = Extension.create({
  name: 'backToText',
  addProseMirrorPlugins: () => [new Plugin({ view: leadBack })],
})

const POPUP = '.popup, .dialog, .command-dialog'

/** A document with its bars. Menus and dialogs stand outside. */
const SCREEN = '.document-screen'

const FIELD = 'input, textarea, select, [contenteditable="true"]'

const isIn = (place: string, target: EventTarget | null) =>
  target instanceof Element && target.closest(place) !== null

/** A popup has the focus until it has faded, and would choose among its entries by what is typed. */
const isInClosedPopup = ({ target }: Event, opener: HTMLElement) =>
  isIn('[data-closed]', target) ||
  (target === document.body && (opener.isContentEditable || opener.ariaExpanded === 'false'))

/** Stays open beside the text, such as the settings of the editor. One with a text or a search takes its own words. */
const POPOVER = '[data-slot="popover-content"]:not(:has([contenteditable], [placeholder]))'

/** They have no use for letters. The popover itself has the focus once a button has gone. */
const BUTTON = 'button:not([role]), [role="switch"], [data-slot="popover-content"]'

function isOnUselessButton({ target }: KeyboardEvent): boolean {
  const isButton = target instanceof Element && target.matches(BUTTON)
  return isButton && isIn(POPOVER, target) && !isDialogOpen() && !isTypingAwaited()
}

const isUselessInPopover = (event: KeyboardEvent) =>
  isOnUselessButton(event) && isForTextAfterClick(event)

const CARET_KEY = /^(Arrow.*|Home|End|Page.*)$/

/**
 * A button that was clicked has no use for these: the next words would go where the caret had been, and Enter would
 * press it again.
 */
const leadsFromClickedButton = (event: KeyboardEvent) =>
  wasLedByPointer() &&
  (leadsThroughText(event) || (/^(Home|End)$/.test(event.key) && !event.altKey)) &&
  event.target instanceof Element &&
  event.target.matches('button:not([role])') &&
  !document.querySelector(OPEN_POPUP) &&
  !isDialogOpen() &&
  !isTypingAwaited()

/** A click on a branch leaves the keys on its row, which a blank or Enter would open once more. */
const isForClickedBranch = (event: KeyboardEvent) =>
  event.target instanceof Element &&
  event.target.matches('[data-branch-link][aria-current]') &&
  wasLedByPointer() &&
  isForTextAfterClick(event) &&
  !isTypingAwaited()

/** These have a use for letters, or for a blank. */
const LISTENING = `${FIELD}, audio, video, [role="listbox"], [role="combobox"]`

/**
 * Whatever was pressed keeps the focus, or takes it along when it goes: a button of the window, a notice, a dialog.
 * Whoever types then means the text. A tree keeps it after a click that only opened or closed a row; the keys for
 * another text are already led there.
 */
const isLeftBehind = (target: Element) =>
  target === document.activeElement &&
  (wasLedByPointer() || target.matches(`${EMPTY_PLACE}, .toast, .toast *`)) &&
  !target.matches(LISTENING) &&
  !document.querySelector(OPEN_POPUP)

/** One that has nothing left to do, such as that of redo, keeps the focus and refuses every key. */
const isForSpentButton = (event: KeyboardEvent) =>
  isIn('button[aria-disabled="true"]', event.target) && isForText(event) && !isTypingAwaited()

const isOnPage = ({ dom }: EditorView) => pageOf(dom) !== null

const isInOtherPane = (text: Element) => text.closest('.pane:not([data-active])') !== null

/** A menu or dialog of a document leaves the focus on its button. The words typed next are meant for the text. */
function isMeantForDocument(view: EditorView, target: EventTarget | null): boolean {
  if (!isOnPage(view) || !(target instanceof Element)) return false
  const { dom } = view
  const isOfDocument = target.matches('button') && target.closest(SCREEN)?.contains(dom)
  if (isOfDocument) return !target.closest('aside')
  return !isInOtherPane(dom) && isLeftBehind(target)
}

function leadBack(view: EditorView) {
  /** The button that was pressed out of the text, or the text itself. */
  let opener: HTMLElement | null = null
  /** Its popup was open when it was pressed. A menu closes a moment later, and until then takes every letter. */
  let isClosing = false
  let isEscape = false
  /** Whoever chose something in a popup may type for what it leads to. */
  let hasChosen = false
  /** Somebody who walks through a popup by keyboard goes on there after a choice. */
  let isWalking = false

  const goBack = () => {
    opener = null
    focusText(view)
  }
  /** Who opens a list of sizes for selected words may type one: it would take their place. */
  const isForSelectedWords = () => !hasChosen && !view.state.selection.empty
  /** Who has chosen a size in a list that stays open leaves the words with End: the next ones would take their place. */
  const leavesChoice = (event: KeyboardEvent) =>
    hasChosen && !isWalking && isOnUselessButton(event) && CARET_KEY.test(event.key)
  const takeFrom = (event: KeyboardEvent) => {
    goBack()
    // words for a text that can only be read are given back, to the first letter
    if (view.editable) event.stopPropagation()
  }
  const openerAt = (target: Element, button: number) => {
    // a press beside a context menu goes to no element, and takes the focus off the text
    const isForMenu = button === 2 || target === document.body
    return isForMenu ? view.dom : target.closest('button')
  }
  const onMouseDown = ({ target, button }: MouseEvent) => {
    isEscape = false
    isWalking = false
    hasChosen = isIn(POPUP, target)
    if (!(target instanceof Element)) return
    isClosing = target.closest('button')?.ariaExpanded === 'true'
    // a button of the other pane belongs to what is shown there
    const pane = target.closest('.pane')
    if (pane && !pane.contains(view.dom)) opener = null
    // also when the text of the other pane had the focus, or the tree
    else if (view.hasFocus() || isMeantForDocument(view, target.closest('button')))
      opener = openerAt(target, button)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (opener && !hasChosen && isInClosedPopup(event, opener) && event.key !== 'Tab')
      return takeFrom(event)
    if (event.target === opener && isClosing && isForText(event)) return takeFrom(event)
    // before the button hears of it: one that is busy takes every key
    const isUseless =
      isOnPage(view) &&
      !isInOtherPane(view.dom) &&
      ((isUselessInPopover(event) && !isForSelectedWords()) ||
        leavesChoice(event) ||
        isForClickedBranch(event))
    if (isUseless || (isForSpentButton(event) && isMeantForDocument(view, event.target)))
      return takeFrom(event)
    if (
      leadsFromClickedButton(event) &&
      (event.target === opener || isMeantForDocument(view, event.target))
    ) {
      takeFrom(event)
      return letCaretMove(view)
    }
    isEscape = event.key === 'Escape'
    isWalking ||= /^(Tab|Arrow)/.test(event.key)
    const isChoice = ['Enter', ' '].includes(event.key) && isIn(POPUP, event.target)
    hasChosen = !isEscape && (hasChosen || isChoice)
    // who goes on with the button by keyboard wants to stay there
    if (event.target === opener && ['Enter', 'Tab'].includes(event.key)) opener = null
    // The menu gives the focus back once it has faded, when the next words are on their way.
    if (isEscape && opener?.ariaExpanded === 'true')
      setTimeout(() => opener?.ariaExpanded === 'false' && goBack())
  }
  /** The letter itself then goes into the text, unless it was kept for a field on its way. */
  const onLetter = (event: KeyboardEvent) => {
    const { target } = event
    if (!isForTextAfterClick(event) || event.defaultPrevented || isDialogOpen()) return
    if (target === opener || isMeantForDocument(view, target)) goBack()
  }
  const onFocusIn = ({ target, relatedTarget }: FocusEvent) => {
    if (relatedTarget === view.dom && isIn(POPUP, target)) {
      opener = view.dom
      hasChosen = false
    }
    if (isIn(POPUP, target)) return
    // the writer goes on in this text, or in another field
    if (isIn(FIELD, target)) opener = null
    // a context menu gives the focus to what it was opened on
    if (isEscape && (target === opener || opener === view.dom)) goBack()
  }

  const listeners = new AbortController()
  const options = { capture: true, signal: listeners.signal }
  window.addEventListener('mousedown', onMouseDown, options)
  window.addEventListener('keydown', onKeyDown, options)
  window.addEventListener('keydown', onLetter, { signal: listeners.signal })
  window.addEventListener('focusin', onFocusIn, options)
  return { destroy: () => listeners.abort() }
}
