/*
 * Lays out the page of one document: notices on top, then a scrolling surface with the header, the
 * editor with its title row, and the references. The data and handlers come from the screen
 * object, and the editor is reached through the handle in it, which the focus, reading place and
 * recovery parts share. A key made of document, branch and lock decides when the editor is built
 * anew. Once it is ready, the caret is placed first and writing begins after that, unless a focus
 * request for this document is pending. Edits and blurs go to the autosave, and history changes to
 * the undo and redo state.
 */
import { useEditorAppearance } from '@pages/editor/host/editor-appearance'
import type { RichTextEditorProps } from '@pages/editor/host/editor-props'
import { EditorRecoveryNotice } from '@pages/editor/recovery/editor-recovery-notice'
import { useUpsertEditorAppearancePreferences } from '@pages/foundation/data/preferences/editor-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { usePane } from '@pages/workspace/pane'
import { editorZoomAtom } from '@pages/workspace/settings/editor-zoom'
import { textFocusRequestAtom } from '@pages/workspace/typing/text-focus'
import { DOCUMENT_FALLBACK_TITLE } from '@shared/content/entity-mentions'
import { entityPath } from '@shared/content/entity-path'
import { isSalvaged } from '@shared/content/rich-content'
import { editorPreferencesForScope } from '@shared/preferences/editor-preferences-for-scope'
import { useAtomValue, useStore } from 'jotai'
import type { CSSProperties, ReactNode } from 'react'
import { EntityTitleTagRow } from '../../tags/entity-title-tag-row'
import { EditorBackgroundLayer } from '../background/editor-background-layer'
import { usePageGround } from '../background/use-page-ground'
import { BlockEditor } from '../block-editor'
import { useBranchSwitcher } from '../branches/use-branch-switcher'
import { EntityReferencesSection } from '../references/entity-references-section'
import { beginWriting, placeCaret } from '../surface/begin-writing'
import { RequestedFocus } from '../surface/requested-focus'
import { useReadingPlace } from '../surface/use-reading-place'
import { WritingSurface } from '../surface/writing-surface'
import { writingSurfaceFocus } from '../surface/writing-surface-focus'
import type { DocumentScreen } from './use-document-screen'

/**
 * The picked props are handed on to the editor as they are, except onEditorReady, which is
 * wrapped.
 */
type Props = Pick<
  RichTextEditorProps,
  'headingActions' | 'onEditorReady' | 'onSplitSegment' | 'placeholder'
> & {
  readonly screen: DocumentScreen
  /**
   * Not used here by name: it reaches the editor with the rest of editorProps.
   */
  readonly onOpenNoteInSidebar?: (noteId: number) => void
  /** Stands above the text, and scrolls with it. */
  readonly header?: ReactNode
  /** Stands beside the tags below the title. */
  readonly titleAction?: ReactNode
}

/** A document's text on its page. Another branch or another lock gets a new editor. */
export function DocumentEditorRegion({ screen, header, titleAction, ...editorProps }: Props) {
  // What is left in editorProps is spread before the region's own props, so those win where both
  // are given. That is why the caller's onEditorReady has to be called by hand.
  const { owner, record, opened, preferences, background, handle, autosave, undoRedo } = screen
  const { t } = useTranslation()
  const { type, id } = owner
  const { project_id, readonly } = record
  // nonPrimaryBranchId is null on the primary branch. On another one the note anchors are locked,
  // and the recovery notice is told which branch is open.
  const { documentHead, nonPrimaryBranchId } = opened
  // A screen without zen mode counts as not being in it. Zen mode hides the scrollbar and the
  // references whatever the preferences say.
  const isZenMode = screen.zen?.isZenMode ?? false
  const { isActive } = usePane()
  // The setting is a percentage: 125 becomes 1.25. The reading place gets the same factor that the
  // editor is drawn with.
  const zoom = useAtomValue(editorZoomAtom) / 100
  // Used before the recovery notice opens another branch, so that the text on screen is stored
  // first.
  const { save } = useBranchSwitcher(opened.saveKey, documentHead.branchId)
  const { mutate: changeAppearance } = useUpsertEditorAppearancePreferences()
  const surface = writingSurfaceFocus(handle)
  // A change in any of these parts makes React drop the editor and mount a new one, for example
  // when segment-5-2-false becomes segment-5-2-true. A changed text or title is not part of the
  // key, so it reaches the editor that is already open.
  const editorKey = `${type}-${id}-${record.branchId}-${readonly}`
  // Lets the ready handler read the focus request at the moment it runs, without rendering the
  // region again at each request.
  const store = useStore()
  const path = entityPath(type, id)
  // The path stands in for a record that has no uuid.
  const place = useReadingPlace(record.uuid ?? path, editorKey, opened.saveKey, handle, zoom)
  // not while the text on screen is about to give way to another branch, which the writer means
  const followsRequests = isActive && !opened.isBranchToCome
  // The type picks the entry: segmentAppearance or conceptAppearance.
  const appearance = preferences[`${type}Appearance`]
  const { className, style } = useEditorAppearance(appearance)
  // Set both on the notices and on the surface, since the notices stand outside the scroller and
  // would not inherit it from there. The cast is needed because CSSProperties does not know custom
  // properties.
  const editorWidth = { '--editor-width': `${appearance.widthPx}px` } as CSSProperties
  // Derived from the background colour. Its style goes on the title row and the references, and
  // its shade on the wrapper around the text.
  const ground = usePageGround(background.color)
  const hasScrollbar =
    type === 'segment' ? preferences.showSegmentScrollbar : preferences.showConceptScrollbar
  const hasReferences =
    type === 'segment' ? preferences.showSegmentReferences : preferences.showConceptReferences
  // The recovery notice is left out for a deleted record, while the notice of a damaged document
  // is still shown. The zoom is set as a variable on the wrapper, and the editor's own style
  // applies it, so the header and the references are not scaled by it.
  return (
    <>
      {/* outside the scroller: a text opens where it was left, which may be far below its beginning */}
      <div style={editorWidth}>
        {!record.deleted_at && (
          <EditorRecoveryNotice
            entityType={type}
            entityId={id}
            saveKey={opened.saveKey}
            storedContent={record.description}
            openBranchId={nonPrimaryBranchId}
            onOpenBranch={async branchId => {
              // If the save does not succeed, the present branch stays open and its unsaved text
              // stays on screen.
              if (await save()) opened.setOpenBranchId(branchId)
            }}
            onRestore={screen.restoreContent}
            onSettled={() =>
              handle.current?.getEditor()?.commands.focus(null, { scrollIntoView: false })
            }
            className="document-notice"
          />
        )}
        {isSalvaged(record.description) && (
          <p role="status" className="recovery-notice document-notice">
            {t('editor.damagedDocument')}
          </p>
        )}
      </div>
      <WritingSurface
        scrollerRef={place.scroller}
        toolbarPosition={preferences.fixedEditorToolbarPosition}
        showScrollbar={hasScrollbar && !isZenMode}
        backgroundColor={background.color}
        background={<EditorBackgroundLayer style={background.imageStyle} />}
        onClick={surface.focusWritingSurface}
        onKeyDown={surface.selectAllFromSurface}
      >
        {slots => (
          <div
            data-page-shade={ground.shade}
            style={{ ...editorWidth, '--editor-zoom': zoom } as CSSProperties}
          >
            {header}
            <BlockEditor
              key={editorKey}
              ref={handle}
              headingActions={
                <div style={ground.style}>
                  <EntityTitleTagRow
                    projectId={project_id}
                    entityType={type}
                    entityId={id}
                    readonly={screen.isReadOnly}
                    leadingAction={titleAction}
                  />
                </div>
              }
              {...editorProps}
              preferences={editorPreferencesForScope(preferences, type)}
              paragraphIndent={{
                rule: appearance.paragraphIndent,
                defaultTextAlign: appearance.textAlignPreset,
              }}
              zenMode={isZenMode}
              dialogueSurfaceColor={background.color}
              className={className}
              editorStyle={
                {
                  ...style,
                  zoom: 'var(--editor-zoom)',
                  '--editor-text-color': record.editor_text_color,
                } as CSSProperties
              }
              fixedToolbarContainer={slots.toolbar}
              searchToolbarContainer={slots.search}
              saveKey={opened.saveKey}
              content={opened.editorContent}
              contentHash={record.content_hash}
              documentHead={documentHead}
              unsupportedContent={opened.unsupportedContent}
              requiredTitle={record.name || DOCUMENT_FALLBACK_TITLE[type]}
              readOnly={screen.isReadOnly}
              projectId={project_id}
              currentEntity={owner}
              noteAnchorsLocked={nonPrimaryBranchId !== null}
              onEditorReady={editor => {
                // The caller hears of each call, also of the one without an editor.
                editorProps.onEditorReady?.(editor)
                // Without an editor there is no history to step through, so the undo and redo
                // state is reset and no caret is placed.
                if (!editor) return undoRedo.reset()
                // Comes before beginWriting, so that writing starts from the place where the caret
                // was left.
                placeCaret(editor, place.getCaret())
                // A request for another document does not count; its path differs from this one.
                const isRequested = store.get(textFocusRequestAtom)?.path === path
                // With a request pending for this text, RequestedFocus below leads the focus, and
                // starting here as well would compete with it.
                if (!isRequested) beginWriting(editor, path, isActive)
              }}
              onUpdate={autosave.queueEditorSave}
              onBlurContent={autosave.saveOnBlur}
              onDefaultFontSizeChange={fontSizePx =>
                changeAppearance({ projectId: project_id, scope: type, fontSizePx })
              }
              onHistoryChange={undoRedo.handleHistoryChange}
            />
            {hasReferences && !isZenMode && (
              <div className="contents" style={ground.style}>
                <EntityReferencesSection
                  key={`${type}-${id}`}
                  projectId={project_id}
                  type={type}
                  id={id}
                  surface={ground.surface}
                />
              </div>
            )}
          </div>
        )}
      </WritingSurface>
      {/* after the editor, which it leads the keys to */}
      {followsRequests && <RequestedFocus path={path} handle={handle} />}
    </>
  )
}
