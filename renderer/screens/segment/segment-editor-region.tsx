/*
 * Draws one segment's text in a block editor on a writing surface, with a recovery notice above
 * the text and a split dialog that appears on request. The parent owns the handle, the autosave
 * and the history. The editor fills the handle through its ref, and the surface focus, the split
 * request and the recovery notice reach the live editor through it. Edits go from the editor into
 * the autosave queue, and leaving the text flushes that queue before other editors are brought up
 * to date.
 */
import { editorAppearanceProps } from '@pages/editor/host/editor-appearance'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { EditorRecoveryNotice } from '@pages/editor/recovery/editor-recovery-notice'
import { EditorBackgroundLayer } from '@pages/features/documents/background/editor-background-layer'
import type { useEditorBackground } from '@pages/features/documents/background/use-editor-background'
import { BlockEditor } from '@pages/features/documents/block-editor'
import { useBranchSwitcher } from '@pages/features/documents/branches/use-branch-switcher'
import type { useOpenedDocumentBranch } from '@pages/features/documents/branches/use-opened-document-branch'
import { editorPreferencesForScope } from '@pages/features/documents/editor-preferences-for-scope'
import type { DocumentAutosave } from '@pages/features/documents/saves/document-autosave'
import { showInOtherEditors } from '@pages/features/documents/saves/other-editors'
import { beginWriting } from '@pages/features/documents/surface/begin-writing'
import { useWritingSurfaceFocus } from '@pages/features/documents/surface/use-writing-surface-focus'
import { WritingSurface } from '@pages/features/documents/surface/writing-surface'
import type { EditorHistory } from '@pages/features/documents/top-bar/use-editor-undo-redo'
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import { useUpsertEditorAppearancePreferences } from '@pages/foundation/data/preferences/editor-preferences'
import { editorZoomAtom } from '@pages/workspace/editor-zoom'
import { usePane } from '@pages/workspace/pane'
import { DOCUMENT_FALLBACK_TITLE } from '@shared/content/entity-mentions'
import type { RichContentNode } from '@shared/content/rich-content'
import type { EditorViewPreferences } from '@shared/preferences/editor-view-preferences'
import { useAtomValue } from 'jotai'
import type { CSSProperties, RefObject } from 'react'
import { SplitSegmentBranchesDialog } from './split/split-segment-branches-dialog'
import { useSplitRequest } from './split/use-split-request'

type SegmentEditorRegionProps = {
  readonly segment: SegmentRecord
  /**
   * The save key, the head, the content and the open branch are read from this one object, so the
   * text on screen and the place it is saved to belong together.
   */
  readonly opened: ReturnType<typeof useOpenedDocumentBranch>
  readonly preferences: EditorViewPreferences
  readonly background: ReturnType<typeof useEditorBackground>
  /**
   * Zen mode hides the scrollbar even where the preference asks for it.
   */
  readonly isZenMode: boolean
  readonly handle: RefObject<EditorHandle | null>
  readonly autosave: Pick<DocumentAutosave, 'queueEditorSave' | 'flush'>
  /**
   * The reset is needed when the editor goes away, as the history then has no editor behind it.
   */
  readonly history: Pick<EditorHistory, 'handleHistoryChange' | 'reset'>
  readonly onSplit: (name?: string) => unknown
  /**
   * Handed to the recovery notice unchanged. Nothing here looks at the boolean it resolves to.
   */
  readonly onRestoreRecovery: (document: RichContentNode) => Promise<boolean>
}

/** The segment's text on its page. Another branch or another lock is another editor. */
export function SegmentEditorRegion({
  segment,
  opened,
  preferences,
  background,
  isZenMode,
  handle,
  autosave,
  history,
  onSplit,
  onRestoreRecovery,
}: SegmentEditorRegionProps) {
  // The lock is a number, and 1 means locked. It is also part of the key of BlockEditor, so
  // locking or unlocking mounts a new editor and the handle then points to that one. Don't hold on
  // to an editor across a change of lock.
  const { id, project_id, readonly } = segment
  // A null nonPrimaryBranchId means that the primary branch is open. Any other value turns
  // splitting off and locks the note anchors.
  const { documentHead, nonPrimaryBranchId } = opened
  const { isActive } = usePane()
  // The atom holds a percentage and CSS zoom takes a factor, so 125 becomes 1.25.
  const zoom = useAtomValue(editorZoomAtom) / 100
  const { save } = useBranchSwitcher(opened.saveKey, documentHead.branchId)
  const { mutate: changeAppearance } = useUpsertEditorAppearancePreferences()
  const surface = useWritingSurfaceFocus(handle)
  // A split needs three things at once: an unlocked segment, no preview, and the primary branch.
  // With readonly 0 and no preview, opening another branch is enough to make enabled false.
  const split = useSplitRequest({
    handle,
    owner: { type: 'segment', id },
    saveKey: opened.saveKey,
    enabled: readonly !== 1 && !opened.isPreview && nonPrimaryBranchId === null,
    onSplit,
  })
  // The width stays out of the editor's own style: it goes on the wrapper as a CSS variable, so
  // 720 becomes "720px" for whatever inside reads it. The style taken from the appearance is
  // spread before zoom and the text colour, so those two win if a key occurs twice.
  const { segmentAppearance } = preferences
  const { className, style } = editorAppearanceProps(segmentAppearance)
  return (
    <>
      <WritingSurface
        toolbarPosition={preferences.fixedEditorToolbarPosition}
        showScrollbar={preferences.showSegmentScrollbar && !isZenMode}
        backgroundColor={background.color}
        background={<EditorBackgroundLayer style={background.imageStyle} />}
        onPointerDown={surface.focusWritingSurface}
        onKeyDown={surface.selectAllFromSurface}
      >
        {slots => (
          <div style={{ '--editor-width': `${segmentAppearance.widthPx}px` } as CSSProperties}>
            <EditorRecoveryNotice
              entityType="segment"
              entityId={id}
              saveKey={opened.saveKey}
              openBranchId={nonPrimaryBranchId}
              onOpenBranch={async branchId => {
                // Changing branch replaces the text in the editor, so the save is awaited first.
                // If it doesn't report success, the present branch stays open.
                if (await save()) opened.setOpenBranchId(branchId)
              }}
              onRestore={onRestoreRecovery}
              onSettled={() =>
                handle.current?.getEditor()?.commands.focus(null, { scrollIntoView: false })
              }
              className="document-notice"
            />
            <BlockEditor
              key={`segment-${id}-${segment.branchId}-${readonly}`}
              ref={handle}
              {...editorPreferencesForScope(preferences, 'segment')}
              zenMode={isZenMode}
              className={className}
              editorStyle={
                {
                  ...style,
                  zoom,
                  '--editor-text-color': segment.editor_text_color,
                } as CSSProperties
              }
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
              onEditorReady={editor => {
                // This is also called without an editor, when there is none to write in any more.
                // The undo history is then reset, so that it doesn't describe a text that has
                // gone.
                if (editor) beginWriting(editor, isActive)
                else history.reset()
              }}
              onUpdate={autosave.queueEditorSave}
              onBlurContent={() => {
                // The order matters: the flush hands over typing that still waits for its pause,
                // and only then are the other editors with this save key shown the text.
                autosave.flush()
                showInOtherEditors(opened.saveKey, handle)
              }}
              onDefaultFontSizeChange={fontSizePx =>
                changeAppearance({ projectId: project_id, scope: 'segment', fontSizePx })
              }
              onHistoryChange={history.handleHistoryChange}
              onSplitSegment={split.requestSplit}
            />
          </div>
        )}
      </WritingSurface>
      {split.isOpen && (
        <SplitSegmentBranchesDialog onConfirm={split.confirmSplit} onClose={split.close} />
      )}
    </>
  )
}
