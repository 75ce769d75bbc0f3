/*
 * Shows the merged text as the current choices would make it, with its marks, and scrolls to the
 * difference in focus. Hunks are annotated once, then assembled again for each change of choices
 * and put into the editor. Scrolling measures the editor's layout, so it has to follow that
 * update.
 */
import { EditorPage } from '@pages/editor/host/editor-page'
import type { MergeChoices, MergeHunk } from '@shared/branch-merge/compare-branch-documents'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { useReducedMotion } from 'motion/react'
import { useLayoutEffect, useMemo, useRef } from 'react'
import { annotateMergeHunks, buildMergePreview } from '../changes/merge-preview'
import { showMarked, useMarkedView } from '../text/use-marked-view'

/** A new object for each click, so that the same difference can be asked for again. */
export type MergeFocus = { readonly id: number } | null

type Props = {
  readonly appearance: EditorAppearanceValues
  readonly hunks: readonly MergeHunk[]
  readonly choices: MergeChoices
  readonly focus: MergeFocus
  readonly label: string
}

/** The text that confirming would save, each difference marked against the side that was not taken. */
export function BranchMergePreview({ appearance, hunks, choices, focus, label }: Props) {
  const editor = useMarkedView(appearance, label)
  const { schema } = editor
  const pane = useRef<HTMLDivElement>(null)
  const isCalm = useReducedMotion()
  // Kept apart from the preview below so that a new choice does not compare all the hunks again.
  const annotated = useMemo(() => annotateMergeHunks(schema, hunks), [schema, hunks])
  const preview = useMemo(
    () => buildMergePreview(schema, annotated, choices),
    [schema, annotated, choices],
  )
  useLayoutEffect(() => showMarked(editor, preview.document, preview.changes), [editor, preview])
  // Effects of one component run in their order here, so the new document is already shown when
  // this one measures.
  useLayoutEffect(() => {
    if (!focus || !pane.current) return
    // Kept within the document, since `coordsAtPos` throws for a position outside it.
    const position = Math.min(preview.positions.get(focus.id) ?? 0, editor.state.doc.content.size)
    const top = editor.view.coordsAtPos(position).top - pane.current.getBoundingClientRect().top
    const height = pane.current.clientHeight
    // No scrolling while the start lies in the upper three quarters. In a pane 600 high, 0 to 450
    // stays; a start at 900 scrolls by 700 and ends at 200, a third of the way down.
    if (top >= 0 && top <= height * 0.75) return
    pane.current.scrollBy({ top: top - height / 3, behavior: isCalm ? 'instant' : 'smooth' })
  }, [editor, focus, preview, isCalm])
  return (
    <div ref={pane} className="history-text">
      <EditorPage editor={editor} />
    </div>
  )
}
