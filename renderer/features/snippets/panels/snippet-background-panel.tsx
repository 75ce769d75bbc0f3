import { ImageSelectorDialog } from '@pages/features/images/image-selector-dialog'
import { BackgroundImageButton } from '@pages/foundation/kit/background/background-image-button'
import {
  BACKGROUND_SIZES,
  BACKGROUND_SLIDERS,
} from '@pages/foundation/kit/background/background-sliders'
import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import {
  SNIPPET_BACKGROUND_COLORS,
  SNIPPET_GRADIENT_DIRECTIONS,
  SNIPPET_GRADIENT_END_COLORS,
  type SnippetTheme,
} from '../snippet-theme'
import { ColorField, type PanelProps, SelectField } from './snippet-fields'

const DIRECTIONS = Object.keys(SNIPPET_GRADIENT_DIRECTIONS) as SnippetTheme['gradientDirection'][]

const SLIDER_FIELDS = {
  opacity: 'backgroundImageOpacity',
  blur: 'backgroundImageBlur',
  zoom: 'backgroundImageZoom',
  positionX: 'backgroundImagePositionX',
  positionY: 'backgroundImagePositionY',
} as const

export function SnippetBackgroundPanel(props: PanelProps) {
  const { t } = useTranslation()
  const { theme, change } = props
  return (
    <>
      <SegmentedControl
        aria-label={t('editor.shareSnippet.tabs.background')}
        value={theme.backgroundMode}
        onValueChange={backgroundMode => change({ backgroundMode })}
        options={(['gradient', 'solid'] as const).map(value => ({
          value,
          label: t(`editor.shareSnippet.fills.${value}`),
        }))}
      />
      {theme.backgroundMode === 'solid' ? (
        <ColorField
          {...props}
          label={t('editor.shareSnippet.backgroundColor')}
          field="backgroundColor"
          presets={SNIPPET_BACKGROUND_COLORS}
        />
      ) : (
        <GradientFields {...props} />
      )}
      <SnippetBackgroundImageControls {...props} />
    </>
  )
}

function GradientFields(props: PanelProps) {
  const { t } = useTranslation()
  const { theme, change } = props
  return (
    <>
      <SelectField
        label={t('editor.shareSnippet.gradientType')}
        options={['linear', 'radial'] as const}
        nameOf={type => t(`editor.shareSnippet.fills.${type}`)}
        value={theme.gradientType}
        onChange={gradientType => change({ gradientType })}
      />
      {theme.gradientType === 'linear' && (
        <SelectField
          label={t('editor.shareSnippet.gradientDirection')}
          options={DIRECTIONS}
          nameOf={direction => t(`editor.shareSnippet.directions.${direction}`)}
          value={theme.gradientDirection}
          onChange={gradientDirection => change({ gradientDirection })}
        />
      )}
      <ColorField
        {...props}
        label={t('editor.shareSnippet.gradientFrom')}
        field="gradientFrom"
        presets={SNIPPET_BACKGROUND_COLORS}
      />
      <ColorField
        {...props}
        label={t('editor.shareSnippet.gradientTo')}
        field="gradientTo"
        presets={SNIPPET_GRADIENT_END_COLORS}
      />
    </>
  )
}

function SnippetBackgroundImageControls({
  theme,
  change,
  projectId,
  backgroundImageUrl,
}: PanelProps) {
  const { t } = useTranslation()
  const [isSelecting, setSelecting] = useState(false)
  return (
    <>
      <div className="flex items-center justify-between">
        <span className="text-muted-foreground text-xs">{t('common.image')}</span>
        <BackgroundImageButton
          thumbnailUrl={backgroundImageUrl}
          hasImage={backgroundImageUrl !== null}
          onSelectImage={() => setSelecting(true)}
          onRemoveImage={() => change({ backgroundImageId: null })}
        />
      </div>
      {backgroundImageUrl !== null && (
        <>
          <SegmentedControl
            aria-label={t('common.shared.backgroundImage')}
            value={theme.backgroundImageSize}
            onValueChange={backgroundImageSize => change({ backgroundImageSize })}
            options={BACKGROUND_SIZES.map(value => ({
              value,
              label: t(`topbarSettings.imageSize.${value}`),
            }))}
          />
          {BACKGROUND_SLIDERS.map(({ field, text, ...range }) => (
            <RangeInput
              key={field}
              label={t(text)}
              value={theme[SLIDER_FIELDS[field]]}
              onValueChange={value => change({ [SLIDER_FIELDS[field]]: value })}
              {...range}
            />
          ))}
        </>
      )}
      <ImageSelectorDialog
        useDialog
        open={isSelecting}
        onOpenChange={setSelecting}
        projectId={projectId}
        selectedImageId={theme.backgroundImageId}
        onImageChange={backgroundImageId => change({ backgroundImageId })}
      />
    </>
  )
}
