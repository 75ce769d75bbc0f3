import { pickFields } from '@pages/foundation/data/optimistic-fields'
import { useUpsertEditorViewPreferences } from '@pages/foundation/data/preferences/editor-preferences'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { defaultViewSwitchesFor } from '@shared/preferences/editor-view-preferences'
import type { DocumentAppearanceProps } from '../settings/document-appearance-props'
import { EditorSettingsMenu } from '../settings/editor-settings-menu'
import type { DocumentScreen } from './use-document-screen'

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

type Props = {
  readonly screen: DocumentScreen
  readonly onUpdate: (
    change: Parameters<DocumentAppearanceProps['onChange']>[0],
  ) => Promise<unknown>
  readonly onToggleReadOnly: () => void
}

export function DocumentSettingsMenu({ screen, onUpdate, onToggleReadOnly }: Props) {
  const { t } = useTranslation()
  const { owner, record, preferences, background, draft, setDraft } = screen
  const projectId = record.project_id
  const { mutate: changePreferences } = useUpsertEditorViewPreferences()
  // Afterwards the stored record applies, also when the change has failed.
  const change: DocumentAppearanceProps['onChange'] = fields =>
    void attempt(() => onUpdate(fields)).then(() => setDraft({}))
  return (
    <EditorSettingsMenu
      view={{
        scope: owner.type,
        preferences,
        onChange: switches => changePreferences({ projectId, ...switches }),
      }}
      appearance={{
        projectId,
        document: record,
        background,
        draft,
        onDraftChange: setDraft,
        onChange: change,
      }}
      isReadOnly={record.readonly === 1}
      onToggleReadOnly={onToggleReadOnly}
      onImport={screen.importFile}
      onExport={async format =>
        (await import('./export-open-document')).exportOpenDocument(format, screen)
      }
      onReset={() => {
        const { zenMode: _, ...switches } = defaultViewSwitchesFor(owner.type)
        const earlierSwitches = pickFields(preferences, Object.keys(switches))
        const earlierPage = pickFields(record, Object.keys(PLAIN_PAGE))
        const show = (view: object, page: typeof earlierPage) => {
          changePreferences({ projectId, ...view })
          change(page)
        }
        show(switches, PLAIN_PAGE)
        toast.success(t('common.defaultsAreBack'), {
          undo: () => show(earlierSwitches, earlierPage),
        })
      }}
    />
  )
}
