import { extractDialogueBlock } from '@shared/content/dialogue-attributions'
import type { DialogueLine } from '@shared/dialogue/dialogue-lines'
import { numberedBlocks } from '@shared/dialogue/numbered-blocks'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { DocumentRange } from '../extensions/blocks/changed-ranges'
import { pageRange, showInMiddle } from '../proofing/near-window'

/** Finds a line in a text that may have changed since the line was read. */
export function locateDialogueLine(doc: Node, line: DialogueLine): DocumentRange | null {
  const elsewhere: DocumentRange[] = []
  for (const { node, start, ordinal } of numberedBlocks(doc)) {
    if (node.type.name !== 'paragraph') continue
    const isOwnBlock = line.blockId
      ? node.attrs.blockId === line.blockId
      : ordinal === line.blockOrdinal
    const found = (isOwnBlock || line.dialogueId !== null) && findInBlock(node, line)
    if (!found) continue
    const range = { from: start + found.startOffset, to: start + found.endOffset }
    if (isOwnBlock) return range
    elsewhere.push(range)
  }
  return elsewhere.length === 1 ? elsewhere[0]! : null
}

function findInBlock(paragraph: Node, line: DialogueLine) {
  const { attributions, readText, text } = extractDialogueBlock(paragraph)
  const { dialogueId, startOffset, endOffset } = line
  if (dialogueId !== null) return attributions.find(each => each.dialogueId === dialogueId)
  return endOffset <= text.length && readText(startOffset, endOffset) === line.text
    ? line
    : undefined
}

/** Selects a line and scrolls it to the middle of the view. Returns whether it was found. */
export function selectDialogueLine(editor: Editor, line: DialogueLine): boolean {
  const range = editor.isDestroyed ? null : locateDialogueLine(editor.state.doc, line)
  if (!range) return false
  const { view } = editor
  editor.commands.showWords(range)
  if (editor.isEditable) {
    view.focus()
  } else {
    // ProseMirror shows no selection in a text that it can't focus
    view.dom.focus({ preventScroll: true })
    const shown = getSelection()
    shown?.removeAllRanges()
    shown?.addRange(pageRange(view, range))
  }
  showInMiddle(view, range)
  return true
}
