import ArchiveIcon from '@hugeicons/core-free-icons/ArchiveIcon'
import ArchiveRestoreIcon from '@hugeicons/core-free-icons/ArchiveRestoreIcon'
import {
  type ShelvedProject,
  useArchivedProjects,
} from '@pages/foundation/data/library/project-lists'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { DropdownMenuItem } from '@pages/foundation/kit/menus/dropdown-menu'
import { useElementSize } from '@pages/foundation/kit/watch/use-element-size'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { type CSSProperties, useRef } from 'react'
import { StandingBook } from '../books/standing-book'
import { useChangeBook } from '../data/use-change-book'
import { BookReorderSubmenu } from '../menus/submenus'
import { packShelfRows } from '../shelves/pack-shelf'
import { ShelfPlank } from '../shelves/shelf-plank'
import { type BookReorder, useBookReorder } from './use-book-reorder'

const ROW_SPACING = 48
const ROW_INSET = 8
const EMPTY_ROW_HEIGHT = 104

export function ArchiveShelfContent() {
  const { t } = useTranslation()
  const { data: projects = [], isSuccess, error, refetch } = useArchivedProjects()
  const [size, sizeRef] = useElementSize()
  const reorder = useBookReorder(projects)
  if (error) return <LoadFailure error={error} onRetry={refetch} />
  // Gaps and series belong to the library's shelves.
  const units = projects.map(project => ({
    key: String(project.id),
    series: null,
    books: [{ project: { ...project, shelf_gap_before: 0 } }],
  }))
  const rows = packShelfRows(size ? units : [], (size?.width ?? 0) - 2 * ROW_INSET, ROW_SPACING)
  const height = projects.length > 0 ? rows.at(-1)!.baseline : EMPTY_ROW_HEIGHT
  return (
    <div ref={sizeRef} className="shelf-rows" style={{ height }} data-focus-in-place=".shelf-slot">
      {isSuccess && projects.length === 0 && (
        <p className="shelf-hint">
          <LineIcon icon={ArchiveIcon} />
          {t('overview.noArchivedProjects')}
        </p>
      )}
      {rows.flatMap(({ runs, baseline }) => {
        const bottom = projects.length > 0 ? height - baseline : 0
        const books = runs.flatMap(run => run.books)
        return [
          ...books.map(({ project, left, width, height }) => (
            <ArchivedBook
              key={project.id}
              project={project}
              reorder={reorder}
              style={{ left: ROW_INSET + left, bottom, width, height }}
            />
          )),
          <ShelfPlank key={`plank ${baseline}`} bottom={bottom} />,
        ]
      })}
      <p aria-live="polite" className="sr-only">
        {reorder.lastPlace && t('ui.sortable.place', { place: reorder.lastPlace })}
      </p>
    </div>
  )
}

type ArchivedBookProps = { readonly project: ShelvedProject; readonly reorder: BookReorder }

function ArchivedBook({
  project,
  reorder,
  style,
}: ArchivedBookProps & { readonly style: CSSProperties }) {
  const slot = useRef<HTMLDivElement>(null)
  return (
    <div ref={slot} className="shelf-slot" style={style} {...reorder.dragProps(project.id)}>
      <StandingBook
        project={project}
        slot={slot}
        menuItems={<ArchiveMenuItems project={project} reorder={reorder} />}
      />
    </div>
  )
}

function ArchiveMenuItems({ project: { id }, reorder }: ArchivedBookProps) {
  const { t } = useTranslation()
  const change = useChangeBook(id)
  return (
    <>
      <BookReorderSubmenu onEarlier={reorder.step(id, -1)} onLater={reorder.step(id, 1)} />
      <DropdownMenuItem onClick={() => change({ archived: 0 })}>
        <LineIcon icon={ArchiveRestoreIcon} />
        {t('common.restore')}
      </DropdownMenuItem>
    </>
  )
}
