/*
 * Fills the popover of a canvas picture with its frame choices and three actions: restore the
 * proportions, bring to the front and remove. It holds no state; each button calls back to the
 * owner, and the pressed frame and the disabled state follow from the `image` passed in.
 */
import type { CanvasImage } from '@pages/foundation/data/library/library-decoration'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { CANVAS_IMAGE_FRAMES } from '@shared/library/library-rules'
import { PictureFrame } from './picture-frame'

/**
 * Shared with `CanvasImageFrame`, which hands these through unchanged. `onRestoreProportions` is
 * not among them, because the frame works it out itself from its rectangle and neighbours.
 */
export type CanvasImageActions = {
  readonly image: CanvasImage
  readonly onFrameChange: (frame: CanvasImage['frame']) => void
  readonly onBringToFront: () => void
  readonly onRemove: () => void
}

/**
 * Spread first in each button, so that a later prop wins. The remove button must therefore repeat
 * this `className` to add to it.
 */
const ROW = {
  variant: 'ghost',
  size: 'sm',
  className: 'justify-start font-normal text-foreground',
} as const

export function CanvasImageOptions({
  image,
  ...actions
}: CanvasImageActions & { readonly onRestoreProportions: () => void }) {
  const { t } = useTranslation()
  // Differences below 1 px count as in proportion, so fractions do not keep the button enabled. At
  // 300 px wide and a ratio of 1.5 the target is 200: a height of 200.6 disables it, 201 does not.
  const isInProportion = Math.abs(image.height - image.width / image.naturalAspectRatio) < 1
  return (
    <>
      <fieldset>
        <legend className="mb-1 font-semibold">{t('overview.library.imageFrame')}</legend>
        <div className="grid grid-cols-3 gap-1">
          {CANVAS_IMAGE_FRAMES.map(frame => (
            <Button
              key={frame}
              variant="ghost"
              className="h-auto flex-col gap-1 p-1.5 text-xs"
              aria-pressed={frame === image.frame}
              onClick={() => actions.onFrameChange(frame)}
            >
              <span className="relative aspect-4/3 w-full">
                <PictureFrame src={image.thumbnailUrl} frame={frame} />
              </span>
              {t(`overview.library.frames.${frame}`)}
            </Button>
          ))}
        </div>
      </fieldset>
      <div className="grid">
        <Button {...ROW} disabled={isInProportion} onClick={actions.onRestoreProportions}>
          {t('overview.library.restoreProportions')}
        </Button>
        <Button {...ROW} onClick={actions.onBringToFront}>
          {t('overview.library.imageToFront')}
        </Button>
        <Button
          {...ROW}
          className={`${ROW.className} hover:text-destructive`}
          onClick={actions.onRemove}
        >
          {t('overview.library.removeImage')}
        </Button>
      </div>
    </>
  )
}
