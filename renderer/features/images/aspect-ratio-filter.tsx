import GalleryHorizontalIcon from '@hugeicons/core-free-icons/GalleryHorizontalIcon'
import RectangleHorizontalIcon from '@hugeicons/core-free-icons/RectangleHorizontalIcon'
import RectangleVerticalIcon from '@hugeicons/core-free-icons/RectangleVerticalIcon'
import SquareIcon from '@hugeicons/core-free-icons/SquareIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { AspectClass } from './filter-images'

const SHAPES = [
  ['landscape', RectangleHorizontalIcon],
  ['portrait', RectangleVerticalIcon],
  ['square', SquareIcon],
  ['panoramic', GalleryHorizontalIcon],
] as const

type AspectRatioFilterProps = {
  readonly value: AspectClass | null
  readonly onChange: (value: AspectClass | null) => void
}

/** Pressing the chosen shape again removes the filter. */
export function AspectRatioFilter({ value, onChange }: AspectRatioFilterProps) {
  const { t } = useTranslation()
  return (
    <div className="flex">
      {SHAPES.map(([shape, icon]) => (
        <Button
          key={shape}
          variant="ghost"
          size="iconSm"
          aria-label={t('tooltips.aspectRatio.filterImages', {
            ratio: t(`tooltips.aspectRatio.label.${shape}`).toLowerCase(),
          })}
          tooltip={t(`tooltips.aspectRatio.${shape}`)}
          aria-pressed={shape === value}
          onClick={() => onChange(shape === value ? null : shape)}
        >
          <LineIcon icon={icon} />
        </Button>
      ))}
    </div>
  )
}
