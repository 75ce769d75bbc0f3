/*
 * Draws a button that carries the chosen picture as its background, with a small button for
 * removing it at the corner. It holds no state: both presses are passed to the caller, which
 * supplies the new picture.
 */
import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { cssUrl } from '../../format/numbers'
import { useTranslation } from '../../texts/translate'
import { Button } from '../button'
import { Glyph } from '../glyph'

interface BackgroundImageButtonProps {
  /**
   * Null shows the placeholder icon instead of a picture.
   */
  thumbnailUrl: string | null
  /**
   * Decides on the remove button alone, apart from the thumbnail, so a caller can offer removal
   * even when there is no thumbnail to show.
   */
  hasImage: boolean
  onSelectImage: () => void
  /**
   * Without it there is no remove button, whatever hasImage says.
   */
  onRemoveImage?: () => void
}

/** Shows the chosen picture; pressing it chooses another. */
export function BackgroundImageButton({
  thumbnailUrl,
  hasImage,
  onSelectImage,
  onRemoveImage,
}: BackgroundImageButtonProps) {
  const { t } = useTranslation()
  // The remove button lies beside the main one and is placed over its corner, because HTML does
  // not allow a button within a button.
  return (
    <span className="relative w-fit">
      <Button
        variant="outline"
        size="icon"
        tooltip={t('common.shared.backgroundImage')}
        className="w-12 bg-center bg-cover"
        style={{ backgroundImage: thumbnailUrl ? cssUrl(thumbnailUrl) : undefined }}
        onClick={onSelectImage}
      >
        {!thumbnailUrl && <HugeiconsIcon icon={Image01Icon} size={16} aria-hidden="true" />}
      </Button>
      {hasImage && onRemoveImage && (
        <Button
          variant="secondary"
          size="iconXs"
          tooltip={t('topbarSettings.removeBackgroundImage')}
          className="absolute -top-1.5 -right-1.5 size-4 rounded-full bg-popover shadow-xs"
          onClick={onRemoveImage}
        >
          <Glyph name="cross" size={10} />
        </Button>
      )}
    </span>
  )
}
