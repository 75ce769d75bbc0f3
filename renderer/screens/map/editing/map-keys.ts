/*
 * Turns key presses and pastes anywhere in the window into edits and tool changes on the map. A
 * key press with Ctrl or Meta goes to one handler, other presses go to a second, and both answer
 * whether they used the event. That answer decides whether the browser's default is prevented, so
 * an unused key keeps its normal effect.
 */
import { shortcutKey } from '@pages/foundation/format/shortcuts'
import type { MapEditor } from './map-editor'
import { toolsOf } from './map-tools'
import { deleteSelection } from './selection-edits'
import { copyStamp, pasteStamp } from './stamp-clipboard'
import { escapeReset, selectTool } from './tool-state'
import { undo } from './undo'

/** Keys in text fields and popups are not for the map. Those on a slider are, so that undo works right after it. */
const KEEPS_KEYS = `input:not([type=range]), textarea, select, [contenteditable=true],
  [role=dialog], [role=alertdialog], [role=menu], [role=listbox], [role=tree]`

/**
 * Enter already activates these controls when they have the focus, so there it must not end a road
 * as well.
 */
const KEEPS_ENTER = `button, a, summary, input, [role=button], [role=link], [role=tab],
  [role=checkbox], [role=radio], [role=switch], [role=combobox], [role=slider]`

const comesFrom = ({ target }: Event, selector: string) =>
  target instanceof Element && target.closest(selector) !== null

/** Listens on the window. Returns a function that stops it. */
export function listenForMapKeys(editor: MapEditor): () => void {
  const listening = new AbortController()
  const listen = <Name extends 'keydown' | 'paste'>(
    name: Name,
    handle: (event: WindowEventMap[Name]) => boolean,
  ) =>
    window.addEventListener(
      name,
      event => {
        // An event that another listener has already used is left alone.
        if (event.defaultPrevented || comesFrom(event, KEEPS_KEYS)) return
        if (handle(event)) event.preventDefault()
      },
      { signal: listening.signal },
    )
  listen('keydown', event =>
    event.ctrlKey || event.metaKey ? handleCommand(editor, event) : handlePlainKey(editor, event),
  )
  // The event contains the clipboard; reading it ourselves needs a permission.
  listen('paste', ({ clipboardData }) => pasteStamp(editor, clipboardData?.getData('text/plain')))
  return () => listening.abort()
}

function handlePlainKey(editor: MapEditor, event: KeyboardEvent): boolean {
  const { key, altKey } = event
  const state = editor.tools.get()
  // With nothing to delete this gives false, and the key stays with the browser.
  if (key === 'Backspace' || key === 'Delete') return deleteSelection(editor)
  const entry = toolsOf(state.activeMapLayer).find(
    ({ shortcut }) => shortcut === shortcutKey(event).toUpperCase(),
  )
  const endsRoad = key === 'Enter' && state.roadDraft && !comesFrom(event, KEEPS_ENTER)
  // Escape comes first and wins over a running road draft. Alt with a tool's letter falls through
  // to false.
  if (key === 'Escape') editor.tools.set(escapeReset(state))
  else if (endsRoad) editor.tools.set({ roadDraft: null, selectedPathId: null })
  else if (entry && !altKey) editor.tools.set(selectTool(state, entry.tool))
  else return false
  return true
}

function handleCommand(editor: MapEditor, event: KeyboardEvent): boolean {
  const { ctrlKey, shiftKey, altKey } = event
  const key = shortcutKey(event)
  // Redo must be tested before plain undo, or Shift+Z would undo. Y redoes with Ctrl but not with
  // Meta.
  if ((key === 'z' && shiftKey) || (key === 'y' && ctrlKey)) void editor.document.redo()
  else if (key === 'z') undo(editor)
  else if (shiftKey || altKey) return false
  else return (key === 'c' && copyStamp(editor)) || (key === 'v' && pasteStamp(editor))
  return true
}
