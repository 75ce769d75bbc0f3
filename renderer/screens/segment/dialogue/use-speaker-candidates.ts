import { changedRanges, type DocumentRange } from '@pages/editor/extensions/blocks/changed-ranges'
import { useSpeakerCandidates } from '@pages/foundation/data/dialogue/dialogue-analysis'
import { useConceptLinkLookup } from '@pages/foundation/data/mentions/concept-link-lookup'
import type { Editor, EditorEvents } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { useCallback, useEffect, useMemo, useState } from 'react'

export type SpeakerOption = {
  readonly id: number
  readonly name: string
  readonly typeName: string | null
  readonly conceptColor?: string | null
  readonly typeColor?: string | null
  readonly imageUrl?: string | null
  readonly imagePositionX?: string | number | null
  readonly imagePositionY?: string | number | null
}

/**
 * Who may speak in the open segment: those of the stored text, then whoever is mentioned or given a line
 * meanwhile. New ones come last, so that the number keys keep their meaning.
 */
export function useLiveSpeakerCandidates(editor: Editor, projectId: number, segmentId: number) {
  const query = useSpeakerCandidates(projectId, segmentId)
  const lookup = useConceptLinkLookup(projectId)
  const stored = query.data
  const [ids, setIds] = useState<readonly number[]>([])
  const add = useCallback((found: readonly number[]) => {
    if (found.length === 0) return
    setIds(known =>
      found.every(id => known.includes(id)) ? known : [...new Set([...known, ...found])],
    )
  }, [])

  useEffect(() => add(stored?.map(({ id }) => id) ?? []), [add, stored])
  const isScanning = !query.isPending
  useEffect(() => {
    if (!isScanning) return
    const scan = ({ transaction }: EditorEvents['transaction']) =>
      add(changedRanges(transaction).flatMap(range => conceptsIn(transaction.doc, range)))
    add(conceptsIn(editor.state.doc, { from: 0, to: editor.state.doc.content.size }))
    editor.on('transaction', scan)
    return () => void editor.off('transaction', scan)
  }, [editor, isScanning, add])

  const candidates = useMemo(
    () =>
      ids.flatMap((id): SpeakerOption | [] => {
        const live = lookup?.conceptOf(id)
        if (!live) return []
        const looks = stored?.find(candidate => candidate.id === id)
        return { ...looks, id, name: live.conceptName, typeName: live.conceptTypeName }
      }),
    [ids, lookup, stored],
  )
  return { candidates, isLoading: query.isLoading, isError: query.isError }
}

function conceptsIn(doc: Node, { from, to }: DocumentRange): number[] {
  const ids: number[] = []
  doc.nodesBetween(from, to, ({ attrs, marks }) => {
    if (attrs.entityType === 'concept') ids.push(attrs.entityId)
    ids.push(...marks.flatMap(mark => mark.attrs.speakerConceptId ?? []))
  })
  return ids
}
