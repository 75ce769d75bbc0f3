import { endOfTitle } from '@pages/editor/extensions/title/title-block'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { focusText, writeTyped } from '@pages/editor/host/keys'
import { showInMiddle } from '@pages/editor/proofing/near-window'
import { findWholeWords } from '@pages/editor/search/find-and-replace'
import { collapseSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import {
  type FoundWords,
  type TextFocusRequest,
  textFocusRequestAtom,
} from '@pages/workspace/typing/text-focus'
import { type Typed, takeTyping } from '@pages/workspace/typing/typed-ahead'
import type { Editor } from '@tiptap/core'
import { useAtom } from 'jotai'
import { type RefObject, useEffect } from 'react'

type Props = {
  /** The page of the text. */
  readonly path: string
  readonly handle: RefObject<EditorHandle | null>
}

/**
 * Focuses the text that was opened or created. Renders nothing: as a hook of the text's region, each request would
 * rerender that.
 */
export function RequestedFocus({ path, handle }: Props): null {
  const [request, setRequest] = useAtom(textFocusRequestAtom)
  useEffect(() => {
    if (request?.path !== path) return
    setRequest(latest => (latest === request ? null : latest))
    // read now: after a composition, another text may be open
    const editor = handle.current?.getEditor()
    takeTyping((typed, hasFocus) => {
      if (!editor || editor.isDestroyed) return
      collapseSelection(editor.view.dom)
      if (hasFocus) focusText(editor.view)
      goOn(editor, request, typed)
    }, path)
  }, [request, path, setRequest, handle])
  return null
}

function goOn(editor: Editor, request: TextFocusRequest, typed: Typed): void {
  if (request.found) goToWords(editor, request.found)
  if (request.selectsTitle) {
    editor.commands.setTextSelection({ from: 1, to: endOfTitle(editor.state.doc) - 1 })
  }
  if (editor.isEditable) writeTyped(editor, typed)
}

/** Puts the caret after the words. Their passage may have changed since it was indexed. */
function goToWords(editor: Editor, { words, passage }: FoundWords): void {
  const start = endOfTitle(editor.state.doc)
  const match = findWholeWords(editor, words, findWholeWords(editor, passage, start)?.from ?? start)
  if (!match) return
  editor.commands.setTextSelection(match.to)
  // once the pictures above them are drawn, and the text has gone to its last place
  const drawn = new ResizeObserver(() => {
    drawn.disconnect()
    if (!editor.isDestroyed) showInMiddle(editor.view, match)
  })
  drawn.observe(editor.view.dom)
}
