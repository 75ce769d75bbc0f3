import { BlockEditor } from '@pages/editor/host/block-editor'
import { editorAppearanceProps } from '@pages/editor/host/editor-appearance'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import type { HistoryAvailability } from '@pages/editor/host/editor-props'
import type { SegmentRecord } from '@pages/foundation/documents/entity-records'
import { editorZoomAtom } from '@pages/workspace/editor-zoom'
import { DOCUMENT_FALLBACK_TITLE } from '@shared/content/entity-mentions'
import type { EditorViewPreferences } from '@shared/editor-view-preferences'
import { useAtomValue } from 'jotai'
import type { CSSProperties, RefObject } from 'react'
import type { useOpenedDocumentBranch } from '../document/branches/use-opened-document-branch'
import { editorPreferencesForScope } from '../document/editor-preferences-for-scope'
import type { DocumentAutosave } from '../document/saves/document-autosave'
import { useWritingSurfaceFocus } from '../document/surface/use-writing-surface-focus'
import { WritingSurface } from '../document/surface/writing-surface'

type SegmentEditorRegionProps = {
  readonly segment: SegmentRecord
  readonly opened: ReturnType<typeof useOpenedDocumentBranch>
  readonly preferences: EditorViewPreferences
  readonly isZenMode: boolean
  readonly handle: RefObject<EditorHandle | null>
  readonly autosave: Pick<DocumentAutosave, 'queueEditorSave' | 'flush'>
  readonly onHistoryChange: (history: HistoryAvailability) => void
  readonly onSplitSegment?: (name?: string) => void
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
  onSplitSegment,
}: SegmentEditorRegionProps) {
  const { id, project_id, readonly } = segment
  const { documentHead, nonPrimaryBranchId } = opened
  const zoom = useAtomValue(editorZoomAtom) / 100
  const surface = useWritingSurfaceFocus(handle)
  const { segmentAppearance } = preferences
  const { className, style } = editorAppearanceProps(segmentAppearance)
  return (
    <WritingSurface
      toolbarPosition={preferences.fixedEditorToolbarPosition}
      showScrollbar={preferences.showSegmentScrollbar && !isZenMode}
      onPointerDown={surface.focusWritingSurface}
      onKeyDown={surface.selectAllFromSurface}
    >
      {slots => (
        <div style={{ '--editor-width': `${segmentAppearance.widthPx}px` } as CSSProperties}>
          <BlockEditor
            key={`segment-${id}-${nonPrimaryBranchId}-${readonly}`}
            ref={handle}
            {...editorPreferencesForScope(preferences, 'segment')}
            zenMode={isZenMode}
            className={className}
            editorStyle={{ ...style, zoom, color: segment.editor_text_color ?? undefined }}
            fixedToolbarContainer={slots.toolbar}
            searchToolbarContainer={slots.search}
            content={opened.editorContent}
            contentHash={segment.content_hash}
            documentHead={documentHead}
            unsupportedContent={opened.unsupportedContent}
            requiredTitle={segment.name || DOCUMENT_FALLBACK_TITLE.segment}
            readOnly={readonly === 1}
            projectId={project_id}
            currentEntity={{ type: 'segment', id }}
            noteAnchorsLocked={nonPrimaryBranchId !== null}
            onUpdate={autosave.queueEditorSave}
            onBlurContent={autosave.flush}
            onHistoryChange={onHistoryChange}
            onSplitSegment={onSplitSegment}
          />
        </div>
      )}
    </WritingSurface>
  )
}
