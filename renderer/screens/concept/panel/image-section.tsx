/*
 * Shows the picture chosen to represent a concept, with controls to preview, position, replace or
 * remove it, and a stepper when there are several. Which one is shown is not local state: it
 * follows from displayed_image_id on the concept, so stepping saves that field and the view
 * changes with the record. The picker dialog belongs to the section, and is opened both by the
 * empty button and by the controls on the picture. Preview and positioning belong to the shown
 * picture and start afresh with the next one.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import ImageAdd01Icon from '@hugeicons/core-free-icons/ImageAdd01Icon'
import { SidebarDisclosureSection } from '@pages/features/documents/inspector/sidebar-disclosure-section'
import { ImagePreviewLightbox } from '@pages/features/images/image-preview-lightbox'
import { ImageSelectorDialog } from '@pages/features/images/image-selector-dialog'
import { parsePosition, toStoredPosition } from '@pages/features/images/picture-position'
import { usePicturePositioning } from '@pages/features/images/use-picture-positioning'
import {
  useRemoveConceptImage,
  useSetConceptImages,
  useUpdateConceptImagePosition,
} from '@pages/foundation/data/concepts/concept-images'
import type { ConceptRecord } from '@pages/foundation/data/documents/entity-records'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { modulo } from '@shared/utils/modulo'
import { useRef, useState } from 'react'
import type { SectionProps } from './section-props'
import '@pages/features/images/picture-frame.css'

type ConceptImage = ConceptRecord['concept_images'][number]

/** A concept's pictures, one at a time. The one that is shown here stands for the concept everywhere. */
export function ImageSection({ concept, frame, onChange }: SectionProps) {
  const { t } = useTranslation()
  // Wraps both the picture and the empty button, so the dialog has the same anchor whichever of
  // them is there.
  const anchor = useRef<HTMLDivElement>(null)
  const [isPicking, setIsPicking] = useState(false)
  const { mutateAsync: setImages } = useSetConceptImages(concept)
  const images = concept.concept_images
  // Undefined when the id is null or matches none of the pictures. The add button then shows, even
  // if the concept has pictures, and the stepper still offers them when there is more than one.
  const current = images.find(({ id }) => id === concept.displayed_image_id)
  return (
    <SidebarDisclosureSection {...frame} title={t('common.image')}>
      <div ref={anchor} data-tutorial="concept-image">
        {current ? (
          <ShownImage
            key={current.id}
            concept={concept}
            image={current}
            onPick={() => setIsPicking(true)}
          />
        ) : (
          <Button
            variant="ghost"
            className="h-16 w-full bg-muted font-normal"
            // its place is taken by the picture: the next words are for the text
            data-bar=""
            onClick={() => setIsPicking(true)}
          >
            <LineIcon icon={ImageAdd01Icon} />
            {t('common.shared.addImage')}
          </Button>
        )}
      </div>
      {images.length > 1 && (
        <ImageStepper
          images={images}
          current={current}
          onShow={id => onChange({ displayed_image_id: id })}
        />
      )}
      <ImageSelectorDialog
        multiSelect
        anchor={anchor}
        projectId={concept.project_id}
        open={isPicking}
        onOpenChange={setIsPicking}
        existingImageIds={images.map(({ id }) => id)}
        onMultiSelectChange={ids => attempt(() => setImages(ids))}
      />
    </SidebarDisclosureSection>
  )
}

type ShownImageProps = {
  readonly concept: ConceptRecord
  readonly image: ConceptImage
  readonly onPick: () => void
}

/**
 * The parent gives this the image id as its key. Without it, an open preview or a half-finished
 * positioning would carry over to the next picture.
 */
function ShownImage({ concept, image, onPick }: ShownImageProps) {
  const { t } = useTranslation()
  const [isPreviewed, setIsPreviewed] = useState(false)
  const { mutateAsync: remove } = useRemoveConceptImage(concept)
  const { mutateAsync: savePosition } = useUpdateConceptImagePosition(concept)
  // Positions are converted when read and again when saved, and the two conversions have to stay a
  // pair. The hook is given the parsed numbers and calls back with x and y, to which the image id
  // is added here.
  const { isPositioning, begin, finish, onKeyDown, imageProps } = usePicturePositioning(
    { x: parsePosition(image.picture_position_x), y: parsePosition(image.picture_position_y) },
    ({ x, y }) =>
      savePosition({ imageId: image.id, x: toStoredPosition(x), y: toStoredPosition(y) }),
  )
  // The whole picture is a button for the preview, but a click during positioning sets the preview
  // to false, so adjusting the picture does not open it. The position button both begins and
  // finishes, and its key handler works only while that button has the focus. The thumbnail is
  // preferred, with the full image as the fallback.
  return (
    <div className="picture-frame aspect-4/3 rounded-md">
      <button
        type="button"
        className="absolute inset-0 cursor-zoom-in -outline-offset-2"
        aria-label={t('concept.imageSelector.imageAriaLabel')}
        onClick={() => setIsPreviewed(!isPositioning)}
      >
        <img {...imageProps} src={image.thumbnail_url || image.url} alt="" />
      </button>
      <div className="picture-controls end-2 bottom-2">
        <Button
          variant={isPositioning ? 'default' : 'outline'}
          size="xs"
          aria-label={t(
            `concept.imageSelector.${isPositioning ? 'donePositioningAriaLabel' : 'positionImageAriaLabel'}`,
          )}
          onClick={isPositioning ? finish : begin}
          onKeyDown={onKeyDown}
        >
          {t(isPositioning ? 'concept.imageSelector.done' : 'common.position')}
        </Button>
        <Button
          variant="outline"
          size="iconXs"
          aria-label={t('concept.imageSelector.editImageAriaLabel')}
          tooltip={t('tooltips.concept.addOrChangeImage')}
          onClick={onPick}
        >
          <LineIcon icon={ImageAdd01Icon} size={14} />
        </Button>
        <Button
          variant="outline"
          size="iconXs"
          aria-label={t('concept.imageSelector.removeCurrentImageAriaLabel')}
          tooltip={t('tooltips.concept.removeImage')}
          onClick={() => attempt(() => remove(image.id))}
        >
          <LineIcon icon={Delete02Icon} size={14} />
        </Button>
      </div>
      {isPreviewed && <ImagePreviewLightbox image={image} onClose={() => setIsPreviewed(false)} />}
    </div>
  )
}

type StepperProps = {
  readonly images: readonly ConceptImage[]
  /**
   * Must be an element of the images array itself, since its place is found by identity. A copy
   * with the same id would not be found.
   */
  readonly current: ConceptImage | undefined
  /**
   * Saves the choice rather than changing anything here, so the marked dot moves only once the
   * concept has the new id.
   */
  readonly onShow: (imageId: number) => void
}

function ImageStepper({ images, current, onShow }: StepperProps) {
  const { t } = useTranslation()
  // With no current picture this is -1, which marks none of the dots and lets "next" lead to the
  // first picture: -1 + 1 = 0.
  const index = current ? images.indexOf(current) : -1
  // Wraps at both ends. With three pictures, "next" from index 2 gives 3, which becomes 0, and
  // "previous" from 0 gives -1, which becomes 2. A plain % would leave -1 and find no picture. The
  // "!" relies on a list that is not empty: the stepper is rendered only for two pictures or more.
  const step = (by: number) => onShow(images[modulo(index + by, images.length)]!.id)
  return (
    <div className="mt-1 flex items-center justify-center">
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={t('concept.imageSelector.previousImage')}
        onClick={() => step(-1)}
      >
        <Glyph name="chevronLeft" />
      </Button>
      <div className="flex flex-wrap justify-center">
        {images.map((image, at) => (
          <button
            key={image.id}
            type="button"
            className="rounded-sm px-1 py-2"
            aria-label={t('concept.imageSelector.goToImage', { index: at + 1 })}
            aria-current={at === index}
            onClick={() => onShow(image.id)}
          >
            <span
              className={`block h-1.5 rounded-full ${at === index ? 'w-4 bg-foreground' : 'w-1.5 bg-muted-foreground/50'}`}
            />
          </button>
        ))}
      </div>
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={t('concept.imageSelector.nextImage')}
        onClick={() => step(1)}
      >
        <Glyph name="chevronRight" />
      </Button>
    </div>
  )
}
