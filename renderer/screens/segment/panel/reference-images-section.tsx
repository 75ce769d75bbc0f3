import { SectionAddButton } from '@pages/features/documents/inspector/section-add-button'
import { SidebarDisclosureSection } from '@pages/features/documents/inspector/sidebar-disclosure-section'
import type { SectionFrame } from '@pages/features/documents/inspector/use-section-layout'
import { ImagePreviewLightbox } from '@pages/features/images/image-preview-lightbox'
import { ImageSelectorDialog } from '@pages/features/images/image-selector-dialog'
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import { useProjectImages } from '@pages/foundation/data/images/project-images'
import { useChangeSegmentImages } from '@pages/foundation/data/images/segment-images'
import { useOutgoingLinks } from '@pages/foundation/data/links/document-links'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import '@pages/features/images/picture-frame.css'

const SHOWN_AT_FIRST = 4

type Props = { readonly segment: SegmentRecord; readonly frame: SectionFrame }

/** The pictures that the writer keeps beside a segment, followed by those that stand in its text. */
export function ReferenceImagesSection({ segment, frame }: Props) {
  const { t } = useTranslation()
  const { id: segmentId, project_id: projectId } = segment
  const [isPicking, setIsPicking] = useState(false)
  const [isExpanded, setIsExpanded] = useState(false)
  const projectImages = useProjectImages(projectId)
  // The stored links name the embedded pictures: no need to walk a long text after every save.
  const links = useOutgoingLinks(projectId, { type: 'segment', id: segmentId })
  const { mutate } = useChangeSegmentImages()
  const referenced = segment.reference_images.map(({ id }) => id)
  const embedded =
    links.data?.flatMap(link => (link.targetType === 'image' ? link.targetId : [])) ?? []
  const ids = [...new Set([...referenced, ...embedded])]
  const images = ids.flatMap(id => projectImages.data?.find(image => image.id === id) ?? [])
  const setReferenced = (wanted: readonly number[]) => {
    const add = wanted.filter(id => !referenced.includes(id))
    const remove = referenced.filter(id => !wanted.includes(id))
    mutate({ segmentId, add, remove }, { onError: reportFailure })
  }
  const furtherCount = images.length - SHOWN_AT_FIRST
  return (
    <SidebarDisclosureSection
      {...frame}
      title={t('concept.referenceImages.title')}
      empty={images.length === 0 && projectImages.isSuccess && links.isSuccess}
      emptyDescription={t('concept.referenceImages.empty')}
      headerAction={
        <ImageSelectorDialog
          useDialog
          multiSelect
          projectId={projectId}
          open={isPicking}
          onOpenChange={setIsPicking}
          existingImageIds={referenced}
          onMultiSelectChange={setReferenced}
        >
          <SectionAddButton label={t('concept.referenceImages.add')} />
        </ImageSelectorDialog>
      }
    >
      <InlineLoadFailure
        queries={[projectImages, links]}
        text={t('concept.referenceImages.loadError')}
      />
      <ul className="grid grid-cols-4 gap-2">
        {images.slice(0, isExpanded ? undefined : SHOWN_AT_FIRST).map(image => (
          <Tile
            key={image.id}
            image={image}
            onRemove={
              embedded.includes(image.id)
                ? undefined
                : () => setReferenced(referenced.filter(id => id !== image.id))
            }
          />
        ))}
      </ul>
      {furtherCount > 0 && (
        <Button
          variant="ghost"
          size="xs"
          className="mt-1 -ms-2 font-normal"
          onClick={() => setIsExpanded(!isExpanded)}
        >
          {isExpanded
            ? t('concept.referenceImages.showLess')
            : t('concept.referenceImages.showMore', { count: furtherCount })}
        </Button>
      )}
    </SidebarDisclosureSection>
  )
}

type TileProps = {
  readonly image: Pick<
    SegmentRecord['reference_images'][number],
    'id' | 'name' | 'url' | 'thumbnail_url'
  >
  /** Absent for a picture that stands in the text. */
  readonly onRemove?: () => void
}

function Tile({ image, onRemove }: TileProps) {
  const { t } = useTranslation()
  const [isPreviewed, setIsPreviewed] = useState(false)
  const { name } = image
  return (
    <li className="picture-frame aspect-square rounded-md">
      <button
        type="button"
        className="absolute inset-0 cursor-zoom-in -outline-offset-2"
        aria-label={t('concept.referenceImages.expand', { name })}
        onClick={() => setIsPreviewed(true)}
      >
        <img src={image.thumbnail_url || image.url} alt="" loading="lazy" draggable={false} />
      </button>
      {onRemove ? (
        <div className="picture-controls end-1 top-1">
          <Button
            variant="outline"
            size="iconXs"
            aria-label={t('concept.referenceImages.remove', { name })}
            onClick={onRemove}
          >
            <Glyph name="cross" size={12} />
          </Button>
        </div>
      ) : (
        <span className="pointer-events-none absolute inset-x-0 bottom-0 truncate bg-background/85 text-center text-2xs">
          {t('concept.referenceImages.inEditor')}
        </span>
      )}
      {isPreviewed && <ImagePreviewLightbox image={image} onClose={() => setIsPreviewed(false)} />}
    </li>
  )
}
