import { BlockEditor } from '@pages/editor/host/block-editor'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { type SegmentRecord, useSegment } from '@pages/foundation/documents/entity-records'
import { PageSkeleton } from '@pages/foundation/kit/page-skeleton'
import { editorSaveKey } from '@pages/foundation/saves/save-keys'
import { getEditorSaveSnapshot } from '@pages/foundation/saves/save-registry'
import type { RichContentNode } from '@shared/content/rich-content'
import { useRef } from 'react'
import { useSegmentAutosave } from './use-segment-autosave'

/** The page on which one segment is written. */
export function SegmentScreen({ segmentId }: { readonly segmentId: number }) {
  const { data: segment } = useSegment(segmentId)
  if (!segment) return <PageSkeleton />
  return <SegmentEditor key={`${segment.id}-${segment.readonly}`} segment={segment} />
}

function SegmentEditor({ segment }: { readonly segment: SegmentRecord }) {
  const handle = useRef<EditorHandle>(null)
  const saveKey = editorSaveKey(segment.project_id, 'segment', segment.id)
  const autosave = useSegmentAutosave(segment.id, saveKey, handle)
  const head = { branchId: segment.branchId, headId: segment.headId }
  const content = getEditorSaveSnapshot(saveKey, head) ?? (segment.description as RichContentNode)
  return (
    <section className="editor-scroller size-full overflow-y-auto bg-background">
      <BlockEditor
        ref={handle}
        content={content}
        contentHash={segment.content_hash}
        documentHead={head}
        requiredTitle={segment.name || 'Untitled Segment'}
        readOnly={segment.readonly === 1}
        projectId={segment.project_id}
        currentEntity={{ type: 'segment', id: segment.id }}
        onUpdate={autosave.queue}
      />
    </section>
  )
}
