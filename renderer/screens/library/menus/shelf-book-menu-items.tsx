/*
 * Adds the entries that depend on the shelves to a book's menu: moving it to a shelf, putting it
 * into a series and shifting it by one place. Moves to a shelf and single steps both end in
 * `placeProject` from the bookshelf context, while series have their own mutations. It is meant to
 * be rendered inside the book's menu, whose context lets it close that menu.
 */
import Bookshelf01Icon from '@hugeicons/core-free-icons/Bookshelf01Icon'
import Layers01Icon from '@hugeicons/core-free-icons/Layers01Icon'
import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import { DropdownMenuSeparator } from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { use } from 'react'
import { useSeriesActions } from '../data/use-series-actions'
import { useShelfActions } from '../data/use-shelf-actions'
import { useBookshelf } from '../shelves/bookshelf-context'
import { placementOneStep } from '../shelves/shelf-drop'
import { CloseBookMenuContext } from './book-options-menu'
import { BookReorderSubmenu, Choices, NameEntry, Submenu } from './submenus'

/** What a shelf of the library adds to the menu of each of its books. */
export function ShelfBookMenuItems({ project }: { readonly project: LibraryProject }) {
  const { t } = useTranslation()
  const { projects, organization, defaultShelfName, isPlacing, placeProject } = useBookshelf()
  const { createShelf } = useShelfActions()
  const { createSeries, setProjectSeries } = useSeriesActions()
  // Outside a book's menu this is the context's default, which does nothing. It runs only after a
  // new series has been created, so a failure leaves the menu open.
  const closeMenu = use(CloseBookMenuContext)
  const projectId = project.id
  // Null as the shelf means the default one. For a new shelf this has to wait until the shelf is
  // created, since the move needs its id; if creating fails, the book stays where it is.
  const moveTo = (shelfId: number | null) => placeProject({ projectId, shelfId, target: null })
  const step = (side: 'before' | 'after') => {
    // Worked out on each render for both sides. Without a place to go, or while another placement
    // is running, the result is undefined, and the reorder submenu disables that entry.
    const placement = placementOneStep(projects, project, side)
    return placement && !isPlacing ? () => placeProject(placement) : undefined
  }
  return (
    <>
      <Submenu icon={Bookshelf01Icon} label={t('overview.library.moveToShelf')}>
        <Choices
          nullName={defaultShelfName}
          choices={organization.shelves}
          chosenId={project.shelf_id}
          onChoose={moveTo}
        />
        <DropdownMenuSeparator />
        <NameEntry
          kind="shelf"
          onName={async name => moveTo((await createShelf.mutateAsync(name)).id)}
        />
      </Submenu>
      <Submenu
        icon={Layers01Icon}
        label={t(`overview.library.${project.series_id === null ? 'addToSeries' : 'changeSeries'}`)}
      >
        <Choices
          nullName={t('overview.library.standalone')}
          choices={organization.series}
          chosenId={project.series_id}
          onChoose={seriesId => setProjectSeries.mutate({ projectId, seriesId })}
        />
        <DropdownMenuSeparator />
        <NameEntry
          kind="series"
          onName={name => createSeries.mutateAsync({ name, projectId }).then(closeMenu)}
        />
      </Submenu>
      <BookReorderSubmenu onEarlier={step('before')} onLater={step('after')} />
    </>
  )
}
