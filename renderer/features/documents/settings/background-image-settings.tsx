import { ImageSelectorDialog } from '@pages/features/images/image-selector-dialog'
import { BackgroundImageButton } from '@pages/foundation/kit/background/background-image-button'
import {
  BACKGROUND_SIZES,
  BACKGROUND_SLIDERS,
} from '@pages/foundation/kit/background/background-sliders'
import { Button } from '@pages/foundation/kit/button'
import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { backgroundModeOf } from '../background/resolve-editor-background'
import type { DocumentAppearanceProps } from './document-appearance-props'
import { EditorSettingsRow } from './settings-row'

const COLUMNS = {
  opacity: 'editor_background_image_opacity',
  blur: 'editor_background_image_blur',
  zoom: 'editor_background_image_zoom',
  positionX: 'editor_background_image_position_x',
  positionY: 'editor_background_image_position_y',
} as const

/** The background image of this document: its own, none, or the default of its kind. */
export function BackgroundImageSettings(props: DocumentAppearanceProps) {
  const { t } = useTranslation()
  const { projectId, document, background, onChange } = props
  const [isSelecting, setSelecting] = useState(false)
  const { editor_background_image_id: ownImageId } = document
  const mode = backgroundModeOf(document.editor_background_image_mode, ownImageId)
  const thumbnailUrl = {
    custom: background.customImageThumbnailUrl,
    studio: background.defaultImageThumbnailUrl,
    none: null,
  }[mode]
  const choose = (imageId: number | null) =>
    onChange({
      editor_background_image_id: imageId,
      editor_background_image_mode: imageId ? 'custom' : 'none',
    })
  return (
    <>
      <EditorSettingsRow label={t('common.shared.backgroundImage')}>
        <span className="flex items-center gap-2">
          {mode !== 'studio' && (
            <Button
              variant="ghost"
              size="xs"
              tooltip={t('topbarSettings.useDefaultBackgroundImage')}
              onClick={() => onChange({ editor_background_image_mode: 'studio' })}
            >
              {t('common.default')}
            </Button>
          )}
          <BackgroundImageButton
            thumbnailUrl={thumbnailUrl}
            hasImage={thumbnailUrl !== null}
            onSelectImage={() => setSelecting(true)}
            onRemoveImage={() => choose(null)}
          />
        </span>
      </EditorSettingsRow>
      {mode === 'custom' && ownImageId !== null && <OwnImageSettings {...props} />}
      <ImageSelectorDialog
        useDialog
        open={isSelecting}
        onOpenChange={setSelecting}
        projectId={projectId}
        selectedImageId={ownImageId}
        onImageChange={choose}
      />
    </>
  )
}

function OwnImageSettings({ document, draft, onChange, onDraftChange }: DocumentAppearanceProps) {
  const { t } = useTranslation()
  return (
    <>
      <EditorSettingsRow indented label={t('topbarSettings.fit')}>
        <SegmentedControl
          value={document.editor_background_image_size}
          onValueChange={size => onChange({ editor_background_image_size: size })}
          options={BACKGROUND_SIZES.map(value => ({
            value,
            label: t(`topbarSettings.imageSize.${value}`),
          }))}
        />
      </EditorSettingsRow>
      <div className="editor-settings-sliders ps-6">
        {BACKGROUND_SLIDERS.map(({ field, text, ...range }) => (
          <RangeInput
            key={field}
            label={t(text)}
            value={draft[field] ?? document[COLUMNS[field]] ?? 0.25}
            onValueChange={value => onDraftChange({ ...draft, [field]: value })}
            onValueCommit={value => onChange({ [COLUMNS[field]]: value })}
            {...range}
          />
        ))}
      </div>
    </>
  )
}
