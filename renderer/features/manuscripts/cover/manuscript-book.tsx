import Cancel01Icon from '@hugeicons/core-free-icons/Cancel01Icon'
import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import {
  BookCoverArtwork,
  BookCoverImage,
  BookSpineArtwork,
} from '@pages/features/books/book-artwork'
import { hueOfBook, titleColorOfBook } from '@pages/features/books/book-colors'
import { ShelfBook } from '@pages/features/books/shelf-book'
import { ImageSelectorDialog } from '@pages/features/images/image-selector-dialog'
import { useChangeManuscriptCover } from '@pages/foundation/data/manuscripts/manuscripts'
import type { WindowApi } from '@pages/foundation/data/window-api'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ManuscriptDetail } from '@shared/manuscript/records'
import { useState } from 'react'
import { useCoverGestures } from './use-cover-gestures'

export const BOOK_HEIGHT = 204
const COVER_SHAPE = { width: (BOOK_HEIGHT * 2) / 3, height: BOOK_HEIGHT, lean: 0 }

type BookProps = {
  readonly manuscript: ManuscriptDetail
  readonly project: Awaited<ReturnType<WindowApi['getProjectById']>>['projects']
}

export function ManuscriptBookSpine({ manuscript, project }: BookProps) {
  const shape = {
    ...COVER_SHAPE,
    width: Math.round((project.spine_width * BOOK_HEIGHT) / project.spine_height),
  }
  return (
    <ShelfBook
      aria-hidden="true"
      face="spine"
      shape={shape}
      color={project.color}
      hue={hueOfBook(project.id)}
    >
      <BookSpineArtwork
        title={manuscript.name}
        titleColor={titleColorOfBook(project)}
        mark={project.book_mark}
        shape={shape}
        flipped={project.spine_text_flipped === 1}
      />
    </ShelfBook>
  )
}

/** A click chooses its picture; a drag, a pinch or the wheel places it. */
export function ManuscriptBookCover({ manuscript, project }: BookProps) {
  const { t } = useTranslation()
  const { cover } = manuscript
  const [isChoosing, setChoosing] = useState(false)
  const { mutateAsync } = useChangeManuscriptCover(manuscript.id)
  const change = (to: Parameters<typeof mutateAsync>[0]) => attempt(() => mutateAsync(to))
  const { placement, props } = useCoverGestures({
    stored: cover,
    save: change,
    onClick: () => setChoosing(true),
  })
  return (
    <>
      <ShelfBook
        {...props}
        render={<button type="button" />}
        aria-label={cover && t('manuscript.cover.title')}
        className={cover ? 'size-full cursor-grab touch-none active:cursor-grabbing' : 'size-full'}
        face="cover"
        shape={COVER_SHAPE}
        color={project.color}
        hue={hueOfBook(project.id)}
        accessory={
          cover && (
            <Button
              variant="secondary"
              size="iconXs"
              className="manuscript-cover-clear"
              tooltip={t('manuscript.cover.clear')}
              onClick={() => change({ imageId: null })}
            >
              <LineIcon icon={Cancel01Icon} />
            </Button>
          )
        }
      >
        {cover && placement ? (
          <BookCoverImage src={cover.image.thumbnailUrl} placement={placement} />
        ) : (
          <DrawnCover manuscript={manuscript} project={project} />
        )}
      </ShelfBook>
      <ImageSelectorDialog
        useDialog
        open={isChoosing}
        onOpenChange={setChoosing}
        projectId={project.id}
        selectedImageId={cover?.imageId}
        // Setting the same picture again would reset its position.
        onImageChange={imageId => imageId !== cover?.imageId && change({ imageId })}
      />
    </>
  )
}

function DrawnCover({ manuscript, project }: BookProps) {
  const { t } = useTranslation()
  return (
    <>
      <BookCoverArtwork
        title={manuscript.name}
        titleColor={titleColorOfBook(project)}
        mark={project.book_mark}
        shape={COVER_SHAPE}
        frame={project.cover_frame}
        ruleLine={project.cover_line}
        ruleMark={project.cover_mark}
      />
      <span className="manuscript-cover-veil">
        <LineIcon icon={Image01Icon} />
        {t('manuscript.cover.add')}
      </span>
    </>
  )
}
