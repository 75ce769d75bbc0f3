/*
 * Lets the writer pick or remove a background image and adjust how it is drawn. One table drives
 * the sliders and also the reset in chooseBackgroundImagePatch, so a slider added there gets its
 * default back with each newly chosen image. The stored value is multiplied by scale for display
 * and divided by it on the way back: an opacity of 0.35 shows as 35, and moving it to 40 stores
 * 0.4. min and max are in shown units, so a zoom from 50 to 300 is stored as 0.5 to 3.
 */
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DEFAULT_EDITOR_APPEARANCE_PREFERENCES as defaults } from '@shared/preferences/editor-view-preferences'
import type { Studio } from './studio'
import { StudioMenuSelect, StudioSliderRow } from './studio-controls'

/** `scale` turns the stored value into the one that is shown. */
const SLIDERS = [
  {
    id: 'opacity',
    field: 'backgroundImageOpacity',
    text: 'topbarSettings.opacity',
    scale: 100,
    min: 0,
    max: 100,
    suffix: '%',
  },
  {
    id: 'blur',
    field: 'backgroundImageBlur',
    text: 'topbarSettings.blur',
    scale: 1,
    min: 0,
    max: 24,
    suffix: 'px',
  },
  {
    id: 'zoom',
    field: 'backgroundImageZoom',
    text: 'common.zoom',
    scale: 100,
    min: 50,
    max: 300,
    suffix: '%',
  },
  {
    id: 'position-x',
    field: 'backgroundImagePositionX',
    text: 'topbarSettings.positionX',
    scale: 1,
    min: 0,
    max: 100,
    suffix: '%',
  },
  {
    id: 'position-y',
    field: 'backgroundImagePositionY',
    text: 'topbarSettings.positionY',
    scale: 1,
    min: 0,
    max: 100,
    suffix: '%',
  },
] as const

/** Another image starts from the default fit, opacity, position, blur and zoom. */
export const chooseBackgroundImagePatch = (backgroundImageId: number | null) => ({
  backgroundImageId,
  backgroundImageSize: defaults.backgroundImageSize,
  ...Object.fromEntries(SLIDERS.map(({ field }) => [field, defaults[field]])),
})

/**
 * Choosing an image is left to the parent; the panel itself changes settings only through
 * onUpdate.
 */
type BackgroundImagePanelProps = Studio & { readonly onSelectImage: () => void }

export function BackgroundImagePanel({
  appearance,
  image,
  onUpdate,
  onSelectImage,
}: BackgroundImagePanelProps) {
  const { t } = useTranslation()
  // Includes the scope, so the same control has a different id for each one: the opacity slider of
  // segment is studio-segment-background-image-opacity.
  const testId = (suffix: string) => `studio-${appearance.scope}-background-image-${suffix}`
  // The fit and the sliders depend on the image itself being found, not just on its id being set.
  // Removing sends only the null id and leaves fit, opacity and the rest as stored; they are reset
  // when another image is chosen. Rounding hides floating-point remainders: 0.29 times 100 is
  // slightly below 29 in JavaScript, and the slider should show 29.
  return (
    <div className="grid grid-cols-1 gap-2">
      <h3 className="text-muted-foreground text-xs">{t('common.image')}</h3>
      <div className="flex gap-1">
        <Button
          variant="outline"
          size="sm"
          className="min-w-0 flex-1 justify-start font-normal"
          data-testid={testId('select')}
          onClick={onSelectImage}
        >
          <span className="truncate">{image?.name ?? t('common.none')}</span>
        </Button>
        {image && (
          <Button
            variant="ghost"
            size="iconSm"
            tooltip={t('topbarSettings.removeBackgroundImage')}
            data-testid={testId('remove')}
            onClick={() => onUpdate({ backgroundImageId: null })}
          >
            <Glyph name="cross" />
          </Button>
        )}
      </div>
      {image && (
        <>
          <StudioMenuSelect
            label={t('workspace.editorAppearance.imageFit')}
            testId={testId('size')}
            value={appearance.backgroundImageSize}
            options={(['cover', 'contain', 'auto'] as const).map(value => ({
              value,
              label: t(`topbarSettings.imageSize.${value}`),
            }))}
            onChange={backgroundImageSize => onUpdate({ backgroundImageSize })}
          />
          {SLIDERS.map(({ id, field, text, scale, ...range }) => (
            <StudioSliderRow
              key={id}
              {...range}
              label={t(text)}
              testId={testId(id)}
              value={Math.round(appearance[field] * scale)}
              onChange={value => onUpdate({ [field]: value / scale })}
            />
          ))}
        </>
      )}
    </div>
  )
}
