import { endOfTitle } from '@pages/editor/extensions/title/title-block'
import { readAfterPause } from '@pages/editor/host/read-after-pause'
import { hasOtherSpeechMarks } from '@shared/content/dialogue-ranges'
import { attachDialogueContext } from '@shared/dialogue/dialogue-context'
import { dialogueEvents } from '@shared/dialogue/dialogue-events'
import type { DialogueLine } from '@shared/dialogue/dialogue-lines'
import { numberedBlocks } from '@shared/dialogue/numbered-blocks'
import { clamp } from '@shared/utils/clamp'
import { replaceEqualDeep } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { startTransition, useEffect, useState } from 'react'

/** A line, and where it begins in the segment's body, from 0 to 1. */
export type DialogueTurn = { readonly line: DialogueLine; readonly position: number }

/** What is read of a text. Its speech may stand behind marks that count as none. */
type ReadTurns = readonly DialogueTurn[] | 'failed' | 'otherMarks'

type LiveSpeakers = Parameters<typeof dialogueEvents>[1]

/** Longer than the gap between two keys: the whole text is read. */
const QUIET_MS = 400

/** Every line of the open text, read again after each pause. Null at first. */
export function useDialogueTurns(editor: Editor | null, liveSpeakers: LiveSpeakers) {
  const [turns, setTurns] = useState<ReadTurns | null>(null)
  useEffect(() => {
    if (!editor) return
    const read = () => {
      const next = readTurns(editor.state.doc, liveSpeakers)
      // unchanged lines keep their identity, and don't rerender
      startTransition(() => setTurns(previous => replaceEqualDeep(previous, next)))
    }
    read()
    return readAfterPause(editor, QUIET_MS, read)
  }, [editor, liveSpeakers])
  return turns
}

function readTurns(doc: Node, liveSpeakers: LiveSpeakers): ReadTurns {
  let lines: DialogueLine[]
  try {
    lines = [...dialogueEvents(doc, liveSpeakers)].flatMap(event =>
      event.type === 'line' ? event.line : [],
    )
  } catch {
    // attributions that overlap
    return 'failed'
  }
  if (lines.length === 0 && hasOtherSpeechMarks(doc.textBetween(0, doc.content.size, '\n'))) {
    return 'otherMarks'
  }
  const starts = new Map([...numberedBlocks(doc)].map(({ ordinal, start }) => [ordinal, start]))
  const bodyFrom = endOfTitle(doc)
  const length = Math.max(1, doc.content.size - bodyFrom)
  return attachDialogueContext(doc, lines).map(line => {
    const from = starts.get(line.blockOrdinal)! + line.startOffset
    return { line, position: clamp((from - bodyFrom) / length, 0, 1) }
  })
}
