/*
 * Draws a project as a book that can be pressed. `ProjectBook` sets up the button, its label,
 * shape and colour, and `BookFace` chooses the artwork inside: a spine, a cover picture or a drawn
 * cover. Both work from the same `project`, so a caller that passes a changed look, as a preview
 * does, changes shape and artwork together.
 */
import {
  BookCoverArtwork,
  BookCoverImage,
  BookSpineArtwork,
} from '@pages/features/books/book-artwork'
import { hueOfBook, titleColorOfBook } from '@pages/features/books/book-colors'
import { ShelfBook } from '@pages/features/books/shelf-book'
import type { ShelvedProject } from '@pages/foundation/data/library/project-lists'
import { useTranslation } from '@pages/foundation/texts/translate'
import { getDividerLine, getOrnamentMark } from '@shared/content/divider'
import { isBookCoverFrame } from '@shared/library/book-look'
import type { ReactNode } from 'react'
import { shapeOfBook } from './book-look'

export type ProjectBookProps = {
  readonly project: ShelvedProject
  readonly seriesName?: string
  /** Whether it is the project that is open now. */
  readonly isOpen?: boolean
  /** Without it the book cannot be pressed. */
  readonly onOpen?: (projectId: number) => void
  /**
   * Handed on to `ShelfBook` beside the face; a standing book puts its options menu here.
   */
  readonly accessory?: ReactNode
}

/** A project drawn as a book. */
export function ProjectBook({ project, seriesName, isOpen, onOpen, accessory }: ProjectBookProps) {
  const { t } = useTranslation()
  const { id, name } = project
  // Without `onOpen` the button is disabled and its label is the bare name, so it does not promise
  // an action. `isOpen || undefined` leaves `aria-current` out altogether for a book that is not
  // open.
  return (
    <ShelfBook
      render={<button type="button" disabled={!onOpen} />}
      aria-label={onOpen ? t('projectCard.openProject', { name }) : name}
      aria-current={isOpen || undefined}
      title={name}
      className="size-full"
      shape={shapeOfBook(project)}
      face={project.shelf_face === 'cover' ? 'cover' : 'spine'}
      color={project.color}
      hue={hueOfBook(id)}
      isOpen={isOpen}
      accessory={accessory}
      onClick={() => onOpen?.(id)}
    >
      <BookFace project={project} seriesName={seriesName} />
    </ShelfBook>
  )
}

function BookFace({ project, seriesName }: Pick<ProjectBookProps, 'project' | 'seriesName'>) {
  const { t } = useTranslation()
  // A stored mark, line or frame that the shared helpers do not recognise is drawn as 'none'.
  const { shelf_cover: cover, cover_frame: frame } = project
  const artwork = {
    title: project.name,
    titleColor: titleColorOfBook(project),
    mark: getOrnamentMark(project.book_mark) ?? 'none',
    shape: shapeOfBook(project),
  }
  // Any face other than 'cover' counts as a spine, the same test that `ProjectBook` and
  // `shapeOfBook` use, so the artwork fits the shape.
  if (project.shelf_face !== 'cover')
    return <BookSpineArtwork {...artwork} flipped={project.spine_text_flipped === 1} />
  if (cover) return <BookCoverImage src={cover.image.thumbnailUrl} placement={cover} />
  // Positions count from 0, so a `series_position` of 0 is labelled as book 1. The label is used
  // only when a series name is given.
  const numberLabel = t('overview.library.bookNumber', { number: project.series_position + 1 })
  return (
    <BookCoverArtwork
      {...artwork}
      frame={isBookCoverFrame(frame) ? frame : 'none'}
      ruleLine={getDividerLine(project.cover_line) ?? 'none'}
      ruleMark={getOrnamentMark(project.cover_mark) ?? 'none'}
      series={seriesName ? { name: seriesName, numberLabel } : undefined}
    />
  )
}
