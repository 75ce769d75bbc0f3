import { BlockEditor } from '@pages/editor/host/block-editor'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import type { HistoryAvailability } from '@pages/editor/host/editor-props'
import type { SegmentRecord } from '@pages/foundation/documents/entity-records'
import { editorZoomAtom } from '@pages/workspace/editor-zoom'
import type { EditorViewPreferences } from '@shared/editor-view-preferences'
import { useAtomValue } from 'jotai'
import type { CSSProperties, RefObject } from 'react'
import type { useOpenedDocument } from '../document/branches/use-opened-document'
import { editorPreferencesForScope } from '../document/editor-preferences-for-scope'
import type { DocumentAutosave } from '../document/saves/document-autosave'
import { useWritingSurfaceFocus } from '../document/surface/use-writing-surface-focus'
import { WritingSurface } from '../document/surface/writing-surface'

const UNTITLED = 'Untitled Segment'

type SegmentEditorRegionProps = {
  readonly segment: SegmentRecord
  readonly opened: ReturnType<typeof useOpenedDocument>
  readonly preferences: EditorViewPreferences
  readonly isZenMode: boolean
  readonly handle: RefObject<EditorHandle | null>
  readonly autosave: Pick<DocumentAutosave, 'queueEditorSave' | 'flush'>
  readonly onHistoryChange: (history: HistoryAvailability) => void
}

/** The segment's text on its page. Another branch or another lock is another editor. */
export function SegmentEditorRegion({
  segment,
  opened,
  preferences,
  isZenMode,
  handle,
  autosave,
  onHistoryChange,
}: SegmentEditorRegionProps) {
  const { id, project_id, readonly } = segment
  const zoom = useAtomValue(editorZoomAtom) / 100
  const surface = useWritingSurfaceFocus(handle)
  const { widthPx } = preferences.segmentAppearance
  return (
    <WritingSurface
      toolbarPosition={preferences.fixedEditorToolbarPosition}
      showScrollbar={preferences.showSegmentScrollbar && !isZenMode}
      onPointerDown={surface.focusWritingSurface}
      onKeyDown={surface.selectAllFromSurface}
    >
      {slots => (
        <div
          className="document-column"
          style={{ '--editor-width': `${widthPx}px` } as CSSProperties}
        >
          <BlockEditor
            key={`segment-${id}-${opened.documentHead.branchId}-${readonly}`}
            ref={handle}
            {...editorPreferencesForScope(preferences, 'segment')}
            zenMode={isZenMode}
            editorStyle={{ zoom, color: segment.editor_text_color ?? undefined }}
            fixedToolbarContainer={slots.toolbar}
            searchToolbarContainer={slots.search}
            content={opened.content}
            contentHash={segment.content_hash}
            documentHead={opened.documentHead}
            requiredTitle={segment.name || UNTITLED}
            readOnly={readonly === 1}
            projectId={project_id}
            currentEntity={{ type: 'segment', id }}
            noteAnchorsLocked={opened.nonPrimaryBranchId !== null}
            onUpdate={autosave.queueEditorSave}
            onBlurContent={autosave.flush}
            onHistoryChange={onHistoryChange}
          />
        </div>
      )}
    </WritingSurface>
  )
}
