import { shortcutKey } from '@pages/foundation/format/shortcuts'
import { type Editor, Extension } from '@tiptap/core'
import { type EditorState, Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { DecorationSet, type EditorView } from '@tiptap/pm/view'
import { isComposingKey } from '../suggestions/inline-suggestion'
import { type DialogueRange, findDialogueRangeAt } from './dialogue-range'
import { speakerRail } from './speaker-rail'
import {
  assignCandidate,
  candidateIndexOfKey,
  hasCommandModifier,
  type SpeakerSession,
  speakerSessionKey,
  speakerSessionOf,
} from './speaker-session'

/** `hover` is where the passage under the pointer starts. */
type Rail = { readonly hover: number | null; readonly decorations: DecorationSet }

const NO_RAIL: Rail = { hover: null, decorations: DecorationSet.empty }

const railKey = new PluginKey<Rail>('dialogueSpeakerHover')

/** The speaker of a passage can be set by the control in the margin, Ctrl+click, Ctrl+K, and Ctrl with a digit. */
export const DialogueSpeakerInteraction = Extension.create({
  name: 'dialogueSpeakerInteraction',
  priority: 1202,

  addProseMirrorPlugins() {
    return [sessionPlugin(this.editor), railPlugin(this.editor)]
  },
})

const sessionPlugin = (editor: Editor) =>
  new Plugin<SpeakerSession | null>({
    key: speakerSessionKey,
    state: {
      init: () => null,
      apply(tr, session) {
        const next = tr.getMeta(speakerSessionKey)
        return next === undefined ? session : next
      },
    },
    // on the window: the program's own shortcuts capture the same keys at the document
    view(view) {
      const listen = (event: KeyboardEvent) => {
        if (event.target !== view.dom || !handleShortcut(editor, event)) return
        event.preventDefault()
        event.stopPropagation()
      }
      window.addEventListener('keydown', listen, true)
      return { destroy: () => window.removeEventListener('keydown', listen, true) }
    },
    props: {
      handleDOMEvents: {
        mousedown(view, event) {
          if (event.button !== 0 || !hasCommandModifier(event)) return false
          if (isInside(event, '[contenteditable="false"]')) return false
          const range = rangeUnder(view, event)
          if (!range) return false
          event.preventDefault()
          speakerSessionOf(view.state)?.onPick(range)
          return true
        },
        // on a Mac, Ctrl+click also asks for the context menu
        contextmenu(view, event) {
          if (event.ctrlKey && speakerSessionOf(view.state)?.pickerOpen) event.preventDefault()
          return event.defaultPrevented
        },
      },
    },
  })

function handleShortcut(editor: Editor, event: KeyboardEvent): boolean {
  if (!hasCommandModifier(event) || isComposingKey(editor.view, event)) return false
  const { state } = editor
  const session = speakerSessionOf(state)
  if (!session || session.pickerOpen) return false
  const isPick = shortcutKey(event) === 'k'
  const { empty, from } = state.selection
  // who has just finished a speech stands behind its closing mark
  const range =
    findDialogueRangeAt(state) ?? (isPick && empty && findDialogueRangeAt(state, from - 1))
  if (!range) return false
  if (!isPick) return assignCandidate(editor, candidateIndexOfKey(event), range)
  session.onPick(range)
  return true
}

const railPlugin = (editor: Editor) =>
  new Plugin<Rail>({
    key: railKey,
    state: {
      init: () => NO_RAIL,
      apply: (tr, rail, _, state) => followRail(editor, tr, rail, state),
    },
    props: {
      decorations: state => railKey.getState(state)?.decorations,
      handleDOMEvents: {
        mousemove(view, event) {
          if (event.buttons !== 0 || isInside(event, '.dialogue-speaker-preview-anchor')) return
          const range = rangeUnder(view, event)
          // the control stays while the pointer travels to it, also over other passages of the line
          if (range || !isInside(event, '.dialogue-rail-block'))
            setHover(view, range && !isBesideCaret(view.state, range) ? range.from : null)
        },
        mouseleave: view => setHover(view, null),
        // the control of a hovered passage could stand right beside the caret
        compositionstart: view => setHover(view, null),
      },
    },
  })

/** Whether the caret is in a passage of the same paragraph. */
const isBesideCaret = (state: EditorState, { from }: DialogueRange) =>
  findDialogueRangeAt(state) !== null && state.doc.resolve(from).sameParent(state.selection.$from)

function followRail(editor: Editor, tr: Transaction, rail: Rail, state: EditorState): Rail {
  if (!speakerSessionOf(state)) return NO_RAIL
  // adding or removing a widget would interrupt a composition
  if (tr.getMeta('composition') || editor.view.composing) {
    return { hover: null, decorations: rail.decorations.map(tr.mapping, tr.doc) }
  }
  // while typing, the hovered passage doesn't matter
  const { hover }: Pick<Rail, 'hover'> = tr.getMeta(railKey) ?? (tr.docChanged ? NO_RAIL : rail)
  const range = findDialogueRangeAt(state, hover ?? undefined)
  const pickAt = (position: number) => {
    const picked = findDialogueRangeAt(editor.state, position)
    if (picked) speakerSessionOf(editor.state)?.onPick(picked)
  }
  return range ? { hover, decorations: speakerRail(editor, tr.doc, range, pickAt) } : NO_RAIL
}

function setHover(view: EditorView, hover: number | null): void {
  if (view.composing || railKey.getState(view.state)?.hover === hover) return
  view.dispatch(view.state.tr.setMeta(railKey, { hover }))
}

function rangeUnder(view: EditorView, { clientX: left, clientY: top }: MouseEvent) {
  const place = speakerSessionOf(view.state) && view.posAtCoords({ left, top })
  return place ? findDialogueRangeAt(view.state, place.pos) : null
}

const isInside = ({ target }: MouseEvent, selector: string) =>
  target instanceof Element && target.closest(selector) !== null
