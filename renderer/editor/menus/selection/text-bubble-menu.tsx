import type { Editor } from '@tiptap/core'
import type { EditorState } from '@tiptap/pm/state'
import type { ReactNode } from 'react'
import { enclosingBlockPlace } from '../blocks/block-place'
import { BubbleMenuHost } from '../bubble-menu-host'
import { rectOfText, selectedTextOrCells } from './selected-text'

type TextBubbleMenuProps = {
  readonly editor: Editor
  readonly isBelow?: boolean
  readonly isHeldBack: boolean
  readonly onClosed?: () => void
  readonly children: ReactNode
}

const TALLEST_FORM = 340

/** What floats over selected words, once the writer has chosen them. */
export function TextBubbleMenu({ editor, isBelow = false, ...props }: TextBubbleMenuProps) {
  const getSide = (state: EditorState) => (isBelow || hasMenuAbove(state) ? 'bottom' : 'top')
  return (
    <BubbleMenuHost
      editor={editor}
      getPlace={selectedTextOrCells}
      getRect={rectOfText}
      getSide={getSide}
      roomBelow={isBelow ? TALLEST_FORM : 0}
      {...props}
    />
  )
}

const menusAbove = ['table', 'details'].map(enclosingBlockPlace)

/** Tables and folded parts have a toolbar of their own over them. */
const hasMenuAbove = (state: EditorState) => menusAbove.some(placeIn => placeIn(state) !== null)
