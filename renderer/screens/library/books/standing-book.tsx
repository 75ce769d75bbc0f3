import { type ReactNode, type RefObject, useState } from 'react'
import { BookOptionsMenu } from '../menus/book-options-menu'
import { type LookPatch, withLook } from './book-look'
import { ProjectBook, type ProjectBookProps } from './project-book'

type StandingBookProps = Omit<ProjectBookProps, 'accessory'> & {
  /** The book's place on the shelf. Popovers stand beside it, so a previewed size does not move them. */
  readonly slot: RefObject<HTMLElement | null>
  /** What the shelf adds to the book's menu. */
  readonly menuItems: ReactNode
}

/** A book on a shelf, with its menu and the look that the writer is trying out. */
export function StandingBook({ project, slot, menuItems, ...book }: StandingBookProps) {
  const [preview, setPreview] = useState<LookPatch>({})
  return (
    <ProjectBook
      {...book}
      project={withLook(project, preview)}
      accessory={
        <BookOptionsMenu
          project={project}
          anchor={slot}
          onPreview={patch => setPreview(shown => ({ ...shown, ...patch }))}
          onPreviewReset={() => setPreview({})}
        >
          {menuItems}
        </BookOptionsMenu>
      }
    />
  )
}
