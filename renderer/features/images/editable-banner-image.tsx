import ArrowExpand01Icon from '@hugeicons/core-free-icons/ArrowExpand01Icon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import PencilEdit01Icon from '@hugeicons/core-free-icons/PencilEdit01Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { blueClouds } from '@pages/foundation/themes/cloud-cover'
import { useState } from 'react'
import type { ImageSelection } from './image-selector'
import { ImageSelectorDialog } from './image-selector-dialog'
import { parsePosition, toStoredPosition } from './picture-position'
import { usePicturePositioning } from './use-picture-positioning'
import './picture-frame.css'

type Props = Pick<ImageSelection, 'projectId' | 'ofAllProjects'> & {
  /** Without one, the built-in clouds are shown. */
  readonly image: { readonly id: number; readonly url: string } | null | undefined
  readonly positionX?: string | null
  readonly positionY?: string | null
  readonly entity: 'concept' | 'project' | 'profile'
  /** Without it the banner has no controls. */
  readonly onSelectImage?: (imageId: number) => void
  /** Gets the vertical position as it is stored. */
  readonly onCommitPosition?: (positionY: string) => Promise<unknown>
  readonly onClearImage?: () => void
  readonly className?: string
  readonly controlsClassName?: string
}

/** A wide picture across the top of a screen. The writer moves it up and down, changes or removes it. */
export const EditableBannerImage = (props: Props) => <Banner key={props.image?.id} {...props} />

function Banner({
  image,
  positionX,
  positionY,
  onSelectImage,
  onCommitPosition,
  onClearImage,
  ...props
}: Props) {
  const { t } = useTranslation()
  const [isPicking, setIsPicking] = useState(false)
  const x = image ? parsePosition(positionX) : 50
  const y = image || positionY ? parsePosition(positionY) : 0
  const positioning = usePicturePositioning({ x, y }, async position =>
    onCommitPosition?.(toStoredPosition(position.y)),
  )
  const { isPositioning, imageProps } = positioning
  const entity = t(`banner.entities.${props.entity}`)
  return (
    <div className={mergeClassNames('picture-frame', props.className)}>
      <img
        {...imageProps}
        src={image?.url ?? blueClouds.src}
        style={image ? imageProps.style : withCloudsBehind(imageProps.style)}
        alt={t('banner.imageControls.imageAriaLabel', { entity })}
      />
      {onSelectImage && (
        <div
          className={mergeClassNames(
            'picture-controls inset-x-0 bottom-3 mx-auto w-fit',
            props.controlsClassName,
          )}
        >
          {onCommitPosition && (
            <Button
              variant={isPositioning ? 'default' : 'outline'}
              size="iconSm"
              tooltip={t(
                `banner.imageControls.${isPositioning ? 'donePositioning' : 'positionImage'}`,
                { entity },
              )}
              onClick={isPositioning ? positioning.finish : positioning.begin}
              onKeyDown={positioning.onKeyDown}
            >
              {isPositioning ? <Glyph name="check" /> : <LineIcon icon={ArrowExpand01Icon} />}
            </Button>
          )}
          <ImageSelectorDialog
            useDialog
            projectId={props.projectId}
            ofAllProjects={props.ofAllProjects}
            open={isPicking}
            onOpenChange={setIsPicking}
            selectedImageId={image?.id}
            onImageChange={id => id !== null && onSelectImage(id)}
          >
            <Button
              variant="outline"
              size="iconSm"
              tooltip={t('banner.imageControls.changeBackgroundImage')}
              aria-label={t('banner.imageControls.editImage', { entity })}
            >
              <LineIcon icon={PencilEdit01Icon} />
            </Button>
          </ImageSelectorDialog>
          {image && onClearImage && (
            <Button
              variant="outline"
              size="iconSm"
              tooltip={t('banner.imageControls.removeImage', { entity })}
              onClick={onClearImage}
            >
              <LineIcon icon={Delete02Icon} />
            </Button>
          )}
        </div>
      )}
    </div>
  )
}

const withCloudsBehind = ({ objectPosition }: { readonly objectPosition: string }) => ({
  objectPosition,
  backgroundImage: blueClouds.backgroundImage,
  backgroundPosition: objectPosition,
  backgroundSize: 'cover',
})
