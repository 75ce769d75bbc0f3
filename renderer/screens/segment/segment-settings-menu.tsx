/*
 * Connects the shared editor settings menu to one segment. Changes take two roads: view switches
 * are stored as preferences under the project, while the page's look and the lock are stored on
 * the segment. A look being tried out lives in the draft, which the parent holds and which is
 * emptied once the change has settled.
 */
import type {
  BackgroundDraft,
  useEditorBackground,
} from '@pages/features/documents/background/use-editor-background'
import type { ImportFile } from '@pages/features/documents/import/use-document-import'
import { EditorSettingsMenu } from '@pages/features/documents/settings/editor-settings-menu'
import { useUpdateSegment } from '@pages/features/segments/use-update-segment'
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import { useUpsertEditorViewPreferences } from '@pages/foundation/data/preferences/editor-preferences'
import {
  DEFAULT_EDITOR_VIEW_PREFERENCES,
  type EditorViewPreferences,
} from '@shared/preferences/editor-view-preferences'
import { useToggleSegmentReadonly } from './data/use-toggle-segment-readonly'

/**
 * Takes the two appearances and zen mode out of the defaults, so that a reset puts back the
 * remaining switches and leaves those three as they are.
 */
const {
  segmentAppearance: _,
  conceptAppearance: __,
  zenMode: ___,
  ...defaultSwitches
} = DEFAULT_EDITOR_VIEW_PREFERENCES

/** The page of a document that was never given a look of its own. */
const PLAIN_PAGE = {
  editor_background_color: null,
  editor_background_opacity: null,
  editor_text_color: null,
  editor_background_image_id: null,
  editor_background_image_opacity: null,
  editor_background_image_size: 'cover',
  editor_background_image_position_x: 50,
  editor_background_image_position_y: 50,
  editor_background_image_blur: 0,
  editor_background_image_zoom: 1,
  editor_background_image_mode: 'studio',
} as const

type SegmentSettingsMenuProps = {
  readonly segment: SegmentRecord
  readonly preferences: EditorViewPreferences
  readonly background: ReturnType<typeof useEditorBackground>
  /**
   * An empty object means that nothing is being tried out.
   */
  readonly draft: BackgroundDraft
  readonly onDraftChange: (draft: BackgroundDraft) => void
  /**
   * Must be passed even when it is undefined, so a caller can't forget it unnoticed.
   */
  readonly onImport: ImportFile | undefined
}

export function SegmentSettingsMenu({
  segment,
  preferences,
  background,
  draft,
  onDraftChange,
  onImport,
}: SegmentSettingsMenuProps) {
  const { id, project_id: projectId } = segment
  const { mutate: changePreferences } = useUpsertEditorViewPreferences()
  const { mutate: updateSegment } = useUpdateSegment()
  const { mutate: toggleReadOnly } = useToggleSegmentReadonly()
  return (
    <EditorSettingsMenu
      view={{
        scope: 'segment',
        preferences,
        // The project is added here, as the menu reports only what changed.
        onChange: change => changePreferences({ projectId, ...change }),
      }}
      appearance={{
        projectId,
        document: segment,
        background,
        draft,
        onDraftChange,
        // From then on the segment says what its page looks like, also when the change has failed.
        onChange: change =>
          updateSegment({ id, ...change }, { onSettled: () => onDraftChange({}) }),
      }}
      isReadOnly={segment.readonly === 1}
      onToggleReadOnly={() => toggleReadOnly(segment)}
      onImport={onImport}
      onReset={() => {
        // The reset touches both stores: the switches go to the project's preferences and the
        // plain page to this segment. The draft is emptied at once, without waiting for either, or
        // a look being tried out would still cover the plain page.
        changePreferences({ projectId, ...defaultSwitches })
        updateSegment({ id, ...PLAIN_PAGE })
        onDraftChange({})
      }}
    />
  )
}
