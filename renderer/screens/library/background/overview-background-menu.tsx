/*
 * Offers the overview's background choices in a popover: a switch for the mode and, in image mode,
 * the picture with its fit and sliders. The values come from the shared background query, and
 * edits go through `useOverviewBackgroundUpdate`, which writes them into that query's cache, so
 * the controls follow without state of their own.
 */
import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import { IconAction } from '@pages/features/documents/top-bar/icon-action'
import {
  type OverviewBackground,
  useOverviewBackground,
} from '@pages/foundation/data/library/library-decoration'
import { BackgroundImageButton } from '@pages/foundation/kit/background/background-image-button'
import {
  BACKGROUND_SIZES,
  BACKGROUND_SLIDERS,
} from '@pages/foundation/kit/background/background-sliders'
import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { OVERVIEW_BACKGROUND_MODES } from '@shared/library/library-rules'
import { useState } from 'react'
import { WorkspaceImageDialog } from '../workspace-image-dialog'
import { resolveOverviewBackgroundMode } from './background-mode'
import { useOverviewBackgroundUpdate } from './use-background-update'

/**
 * The switch looks up its labels here by mode, so a mode added to `OVERVIEW_BACKGROUND_MODES`
 * needs an entry as well.
 */
const MODE_TEXTS = {
  mountains: 'overview.mountains',
  image: 'common.image',
  none: 'common.none',
} as const

export function OverviewBackgroundMenu({ projectId }: { readonly projectId: number | null }) {
  const { t } = useTranslation()
  const { data: background } = useOverviewBackground()
  const { update } = useOverviewBackgroundUpdate()
  // Set from two places: by choosing image mode while there is no picture, and by the image button
  // in the settings. In the first case nothing is saved until a picture is picked, so closing the
  // dialog leaves the old mode in place.
  const [isPicking, setPicking] = useState(false)
  // The hooks all stand above this return, which keeps their order the same once the data arrives.
  if (!background) return null
  const mode = resolveOverviewBackgroundMode(background)
  const label = t('common.shared.background')
  return (
    <Popover>
      <PopoverTrigger render={<IconAction icon={Image01Icon} aria-label={label} />} />
      <PopoverContent align="end" aria-label={label}>
        <SegmentedControl
          aria-label={label}
          className="w-full *:flex-1"
          options={OVERVIEW_BACKGROUND_MODES.map(value => ({ value, label: t(MODE_TEXTS[value]) }))}
          value={mode}
          onValueChange={chosen =>
            chosen === 'image' && !background.image ? setPicking(true) : update({ mode: chosen })
          }
        />
        {mode === 'image' && (
          <BackgroundImageSettings background={background} onPick={() => setPicking(true)} />
        )}
        <WorkspaceImageDialog
          open={isPicking}
          projectId={projectId}
          selectedImageId={background.image?.id}
          onImageChange={imageId => imageId !== null && update({ imageId, mode: 'image' })}
          onClose={() => setPicking(false)}
        />
      </PopoverContent>
    </Popover>
  )
}

/**
 * Shows the fit and the sliders only when there is a picture for them to act on. Removing the
 * picture also switches the mode to the mountains, because image mode without a picture would
 * leave the backdrop empty.
 */
function BackgroundImageSettings({
  background: { image, settings },
  onPick,
}: {
  readonly background: OverviewBackground
  readonly onPick: () => void
}) {
  const { t } = useTranslation()
  // A moving slider calls `preview`, which changes only the cache; letting it settle on a value
  // calls `update`, which saves. Dragging from 10 to 40 can thus give many previews but one save.
  // This mutation is separate from the parent's, yet both carry the same key and so count each
  // other's pending saves.
  const { preview, update } = useOverviewBackgroundUpdate()
  return (
    <>
      <div className="flex items-center justify-between">
        {t('common.image')}
        <BackgroundImageButton
          thumbnailUrl={image?.thumbnailUrl ?? null}
          hasImage={image !== null}
          onSelectImage={onPick}
          onRemoveImage={() => update({ imageId: null, mode: 'mountains' })}
        />
      </div>
      {image && (
        <>
          <div className="flex items-center justify-between">
            {t('topbarSettings.fit')}
            <SegmentedControl
              aria-label={t('topbarSettings.fit')}
              options={BACKGROUND_SIZES.map(value => ({
                value,
                label: t(`topbarSettings.imageSize.${value}`),
              }))}
              value={settings.size}
              onValueChange={size => update({ size })}
            />
          </div>
          {BACKGROUND_SLIDERS.map(({ field, text, ...range }) => (
            <RangeInput
              key={field}
              {...range}
              label={t(text)}
              value={settings[field]}
              onValueChange={value => preview({ [field]: value })}
              onValueCommit={value => update({ [field]: value })}
            />
          ))}
        </>
      )}
    </>
  )
}
