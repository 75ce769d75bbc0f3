/*
 * Connects the stored appearance of one scope in the open project to a preview and a toolbar. Both
 * get the same studio object: the settings in force, the image they refer to, and onUpdate for
 * saving a change. No draft is kept here, so an edit goes to the store first and reaches the
 * preview when the preferences come back changed.
 */
import { useProjectImages } from '@pages/foundation/data/images/project-images'
import {
  useEditorAppearancePreferences,
  useUpsertEditorAppearancePreferences,
} from '@pages/foundation/data/preferences/editor-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import {
  defaultEditorAppearancePreferences,
  type EditorAppearanceScope,
} from '@shared/preferences/editor-view-preferences'
import { SettingsPageHeader } from '../frame/settings-page-header'
import { EditorAppearancePreview } from './editor-appearance-preview'
import type { Studio } from './studio'
import { StudioToolbar } from './studio-toolbar'

/**
 * Two settings pages without props, each fixed to one scope, so they can be used wherever a plain
 * component is expected.
 */
export const SegmentAppearanceSection = () => <EditorAppearanceSection scope="segment" />
export const ConceptAppearanceSection = () => <EditorAppearanceSection scope="concept" />

function EditorAppearanceSection({ scope }: { readonly scope: EditorAppearanceScope }) {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  // Compares with null, so a project id of 0 would still count as open. The studio is a separate
  // component because its hooks need a real id, and hooks must not be called conditionally.
  return (
    <div className="flex h-full flex-col">
      <SettingsPageHeader title={t(`common.${scope}`)} />
      {projectId === null ? (
        <p className="empty-state justify-center p-8">{t('settings.noProject')}</p>
      ) : (
        <EditorAppearanceStudio projectId={projectId} scope={scope} />
      )}
    </div>
  )
}

type StudioProps = { readonly projectId: number; readonly scope: EditorAppearanceScope }

function EditorAppearanceStudio({ projectId, scope }: StudioProps) {
  const { data: stored, error, refetch } = useEditorAppearancePreferences(projectId)
  const { data: images } = useProjectImages(projectId)
  const { mutate: upsert } = useUpsertEditorAppearancePreferences()
  // A failure replaces the page only if nothing was loaded before; after a failed refresh the
  // earlier settings stay usable.
  if (error && !stored) return <LoadFailure error={error} onRetry={refetch} />
  // Defaults stand in while the settings load and for a scope that has none stored, so the preview
  // has values to draw from the start.
  const appearance = stored?.[scope] ?? defaultEditorAppearancePreferences(projectId, scope)
  const studio: Studio = {
    appearance,
    image: images?.find(({ id }) => id === appearance.backgroundImageId),
    // The patch is spread first, so projectId and scope from here win over any in it. A patch with
    // only backgroundImageId null is sent with these two added.
    onUpdate: patch => upsert({ ...patch, projectId, scope }),
  }
  return (
    <div className="relative isolate min-h-0 flex-1">
      <EditorAppearancePreview {...studio} />
      <StudioToolbar {...studio} />
    </div>
  )
}
