import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { type SegmentRecord, useSegment } from '@pages/foundation/documents/entity-records'
import { PageSkeleton } from '@pages/foundation/kit/page-skeleton'
import {
  defaultEditorViewPreferences,
  useEditorViewPreferences,
} from '@pages/workspace/editor-preferences'
import { useRef } from 'react'
import { useOpenedDocument } from '../document/branches/use-opened-document'
import { useEditorUndoRedo } from '../document/top-bar/use-editor-undo-redo'
import { useZenMode } from '../document/top-bar/use-zen-mode'
import { useSegmentAutosave } from './data/use-segment-autosave'
import { SegmentEditorRegion } from './segment-editor-region'
import { SegmentTopBar } from './segment-top-bar'

/** The page on which one segment is written. */
export function SegmentScreen({ segmentId }: { readonly segmentId: number }) {
  const { data: segment } = useSegment(segmentId)
  if (!segment) return <PageSkeleton sidebarOpen={false} />
  return <OpenSegment key={segment.id} segment={segment} />
}

function OpenSegment({ segment }: { readonly segment: SegmentRecord }) {
  const { id, project_id } = segment
  const handle = useRef<EditorHandle>(null)
  const opened = useOpenedDocument({ type: 'segment', id }, segment)
  const autosave = useSegmentAutosave(id, opened.nonPrimaryBranchId, opened.saveKey, handle)
  const history = useEditorUndoRedo(handle)
  const zen = useZenMode(handle)
  const preferences =
    useEditorViewPreferences(project_id).data ?? defaultEditorViewPreferences(project_id)
  return (
    <section className="document-screen" data-zen={zen.isZenMode || undefined}>
      <div className="flex min-w-0 flex-1 flex-col">
        <SegmentTopBar
          segment={segment}
          saveKey={opened.saveKey}
          history={history}
          zen={zen}
          onSearch={() => handle.current?.openSearch()}
        />
        <SegmentEditorRegion
          segment={segment}
          opened={opened}
          preferences={preferences}
          isZenMode={zen.isZenMode}
          handle={handle}
          autosave={autosave}
          onHistoryChange={history.handleHistoryChange}
        />
      </div>
    </section>
  )
}
