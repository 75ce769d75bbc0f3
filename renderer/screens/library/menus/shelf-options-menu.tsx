/*
 * Shows the name of a shelf as a button with its menu, and the number of its books beside it. From
 * the menu one can start a story on the shelf, rename it, add an image, create another shelf, and
 * move or delete this one. The default shelf is passed as null and goes through the same
 * component, without the entries for moving and deleting. The order of shelves and the name of the
 * default one come from the bookshelf context, and the changes run through mutations.
 */
import BookOpen01Icon from '@hugeicons/core-free-icons/BookOpen01Icon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import ImageAdd02Icon from '@hugeicons/core-free-icons/ImageAdd02Icon'
import { formatCount } from '@pages/foundation/format/numbers'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { use, useState } from 'react'
import { useCreateProject, useCreateTemplateProject } from '../actions/use-create-project'
import { CanvasAddImageContext } from '../canvas/add-image-target'
import type { Shelf } from '../data/library-types'
import { useShelfActions } from '../data/use-shelf-actions'
import { useBookshelf } from '../shelves/bookshelf-context'
import { NameEntry, Submenu } from './submenus'

type ShelfOptionsMenuProps = {
  /** Null is the default shelf, which can be neither moved nor deleted. */
  readonly shelf: Shelf | null
  /**
   * Passed apart from `shelf`, since the default shelf has no record to take a name from.
   */
  readonly name: string
  readonly count: number
}

export function ShelfOptionsMenu({ shelf, name, count }: ShelfOptionsMenuProps) {
  const { t } = useTranslation()
  const { defaultShelfName } = useBookshelf()
  const { createShelf, renameShelf, renameDefaultShelf, deleteShelf } = useShelfActions()
  // The image entry is shown only if the context supplies a function, so the menu also works where
  // no canvas takes images.
  const addImage = use(CanvasAddImageContext)
  // While either of the two is pending, the whole submenu for new stories is disabled, so a second
  // story can't be started before the first is done.
  const [blank, template] = [useCreateProject(), useCreateTemplateProject()]
  const [isOpen, setOpen] = useState(false)
  // The dialog is rendered for the default shelf too, but only the delete entry sets this, and
  // that entry needs a shelf. The check in `onConfirm` also narrows the type.
  const [isAsking, setAsking] = useState(false)
  // Null stays a valid value here: new stories and images receive it as the id of the default
  // shelf.
  const shelfId = shelf?.id ?? null
  // Chained after renaming and creating, so the menu closes on success and stays open when the
  // promise rejects.
  const close = () => setOpen(false)
  // The default shelf has no id, so its name is stored by a mutation of its own. The parameter
  // hides the `name` prop: it is the new name, not the current one.
  const rename = (name: string) =>
    shelf
      ? renameShelf.mutateAsync({ shelfId: shelf.id, name })
      : renameDefaultShelf.mutateAsync(name)
  return (
    <>
      <DropdownMenu open={isOpen} onOpenChange={setOpen}>
        <DropdownMenuTrigger
          render={<Button variant="ghost" size="xs" className="pointer-events-auto max-w-full" />}
          aria-label={t('overview.library.shelfOptions', { name })}
        >
          <span className="truncate font-serif text-sm">{name}</span>
          <Glyph name="chevronDown" size={12} className="flex-none opacity-60" />
        </DropdownMenuTrigger>
        <DropdownMenuContent align="center" className="min-w-48">
          <Submenu
            icon={BookOpen01Icon}
            label={t('overview.library.newStory')}
            disabled={blank.isPending || template.isPending}
          >
            <DropdownMenuItem onClick={() => blank.mutate(shelfId)}>
              {t('overview.library.blankStory')}
            </DropdownMenuItem>
            <DropdownMenuItem onClick={() => template.mutate(shelfId)}>
              {t('overview.templateStory')}
            </DropdownMenuItem>
          </Submenu>
          <NameEntry kind="shelf" name={name} onName={next => rename(next).then(close)} />
          {addImage && (
            <DropdownMenuItem onClick={() => addImage({ kind: 'shelf', shelfId })}>
              <LineIcon icon={ImageAdd02Icon} />
              {t('common.shared.addImage')}
            </DropdownMenuItem>
          )}
          <DropdownMenuSeparator />
          <NameEntry kind="shelf" onName={next => createShelf.mutateAsync(next).then(close)} />
          {shelf && (
            <>
              <MoveShelfItems shelfId={shelf.id} />
              <DropdownMenuSeparator />
              <DropdownMenuItem variant="destructive" onClick={() => setAsking(true)}>
                <LineIcon icon={Delete02Icon} />
                {t('overview.library.deleteShelf')}
              </DropdownMenuItem>
            </>
          )}
        </DropdownMenuContent>
      </DropdownMenu>
      <span className="text-xs text-muted-foreground tabular-nums">{formatCount(count)}</span>
      <DeleteConfirmDialog
        open={isAsking}
        onOpenChange={setAsking}
        title={t('overview.library.deleteShelf')}
        description={t('overview.library.deleteShelfDescription', {
          name,
          defaultShelf: defaultShelfName,
        })}
        loading={deleteShelf.isPending}
        onConfirm={() => shelf && deleteShelf.mutate(shelf.id)}
      />
    </>
  )
}

/**
 * Expects the id of a real shelf. The default shelf isn't in the list, and -1 as its index would
 * give wrong targets.
 */
function MoveShelfItems({ shelfId }: { readonly shelfId: number }) {
  const { t } = useTranslation()
  const { reorderShelves } = useShelfActions()
  // The ids in their present order. A move sends the whole new order, not just the shelf and its
  // new index.
  const ids = useBookshelf().organization.shelves.map(({ id }) => id)
  const at = ids.indexOf(shelfId)
  // On the first shelf, moving up gives the index -1, and on the last, moving down gives the
  // length of the list. `ids[to]` is undefined in both cases, which disables the entry.
  const moves = [
    { to: at - 1, glyph: 'chevronUp', text: 'overview.library.moveShelfUp' },
    { to: at + 1, glyph: 'chevronDown', text: 'overview.library.moveShelfDown' },
  ] as const
  // With the ids 4, 7, 9 and shelf 7 at index 1, taking it out leaves 4, 9. Up inserts it at 0 and
  // gives 7, 4, 9; down inserts it at 2 and gives 4, 9, 7. `toSpliced` returns copies, so `ids`
  // stays intact for both entries. Both are disabled while a reorder runs, so that a second one
  // isn't built on an order about to change.
  return moves.map(({ to, glyph, text }) => (
    <DropdownMenuItem
      key={text}
      disabled={ids[to] === undefined || reorderShelves.isPending}
      onClick={() => reorderShelves.mutate(ids.toSpliced(at, 1).toSpliced(to, 0, shelfId))}
    >
      <Glyph name={glyph} size={16} />
      {t(text)}
    </DropdownMenuItem>
  ))
}
