/*
 * Gives a book its menu of options, with the popups for renaming, customizing and deleting that
 * the menu opens. A light button comes first and holds the full menu as the element to be made, so
 * the hooks and popups of the menu aren't part of the button itself. The caller adds the entries
 * of the book's shelf as children, and these can close the menu through a context. Changes to the
 * book go through one `change` function, while a look that is only being tried goes to the caller
 * through the preview callbacks.
 */
import ArchiveIcon from '@hugeicons/core-free-icons/ArchiveIcon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import PaintBoardIcon from '@hugeicons/core-free-icons/PaintBoardIcon'
import PencilEdit02Icon from '@hugeicons/core-free-icons/PencilEdit02Icon'
import { SidebarDefaultsMenuEntry } from '@pages/features/concepts/customisation/sidebar-defaults-menu-entry'
import type { ShelvedProject } from '@pages/foundation/data/library/project-lists'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { buttonVariants } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { MadeOnPress } from '@pages/foundation/kit/popups/made-on-press'
import { Popover, PopoverContent } from '@pages/foundation/kit/popups/popover'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { createContext, type ReactNode, type RefObject, useState } from 'react'
import { DeleteProjectDialog } from '../actions/delete-project-dialog'
import { DuplicateProjectItem } from '../actions/duplicate-project-item'
import type { LookPatch } from '../books/book-look'
import { CustomizeBook } from '../customize/customize-book'
import { useChangeBook } from '../data/use-change-book'
import { RenameBookForm } from './rename-book-form'

type BookOptionsMenuProps = {
  readonly project: ShelvedProject
  /**
   * The rename and customize popovers are placed against this element, not against the dots
   * button.
   */
  readonly anchor: RefObject<HTMLElement | null>
  /**
   * Handed to the customize popup only.
   */
  readonly onPreview: (patch: LookPatch) => void
  /**
   * Called whenever one of the three popups closes, also after renaming or deleting, so it must do
   * no harm when nothing was previewed.
   */
  readonly onPreviewReset: () => void
  /** The entries of the book's shelf. */
  readonly children: ReactNode
}

/** For an entry in which a name is typed: the menu would stay open after it. */
export const CloseBookMenuContext = createContext(() => {})

/**
 * The first button and the trigger of the full menu share this class, the dots and the label, so
 * one can take the place of the other without a visible change.
 */
const BUTTON_CLASS = buttonVariants({ variant: 'ghost', size: 'iconXs' })
const dots = <LineIcon icon={MoreHorizontalIcon} />

/**
 * The label is made here and passed down, so both buttons are announced with the same text.
 */
export function BookOptionsMenu(props: BookOptionsMenuProps) {
  const { t } = useTranslation()
  const label = t('projectCard.optionsForProject', { name: props.project.name })
  return (
    <div className="book-options">
      <MadeOnPress
        className={BUTTON_CLASS}
        aria-label={label}
        aria-haspopup="menu"
        made={<UsedMenu {...props} label={label} />}
      >
        {dots}
      </MadeOnPress>
    </div>
  )
}

/**
 * The popups are siblings of the menu, not part of its content, so they don't depend on the menu
 * staying open. The entries only set which popup is shown.
 */
function UsedMenu({
  project,
  anchor,
  label,
  onPreview,
  onPreviewReset,
  children,
}: BookOptionsMenuProps & { readonly label: string }) {
  const { t } = useTranslation()
  const { id, name } = project
  const change = useChangeBook(id)
  // The open state is controlled so that a child entry can close the menu through
  // `CloseBookMenuContext`, for example after a name was typed.
  const [isOpen, setOpen] = useState(false)
  // One value instead of three flags, so two popups can't be open at the same time.
  const [shown, show] = useState<'rename' | 'customize' | 'delete' | null>(null)
  /** The archive may be closed, and the book would be gone without a word. */
  const archive = async () => {
    // Waits for the change and shows the toast only if it resolves to a truthy value, so a failed
    // change isn't announced as done. The number 1 marks a book as archived, and the entry is left
    // out for a book that already has it.
    if (await change({ archived: 1 })) toast.success(t('overview.movedToArchive', { name }))
  }
  /** Only closes this popup: a name may be stored after the writer has opened the next one. */
  const close = (popup: typeof shown) => {
    onPreviewReset()
    // The updater compares with the state at the time it runs, not at the time of the click. Say a
    // rename is still being stored when 'customize' is opened: the late `close('rename')` finds
    // 'customize' and leaves it as it is.
    show(now => (now === popup ? null : now))
  }
  // Spread into both popovers so that they open in the same place. Without `as const`, 'right' and
  // 'start' would widen to string and no longer fit props that take fixed words.
  const beside = {
    anchor,
    side: 'right',
    align: 'start',
    sideOffset: 12,
  } as const
  return (
    <>
      <DropdownMenu open={isOpen} onOpenChange={setOpen}>
        <DropdownMenuTrigger className={BUTTON_CLASS} aria-label={label}>
          {dots}
        </DropdownMenuTrigger>
        <DropdownMenuContent side="right" sideOffset={14} className="w-60">
          <DropdownMenuItem onClick={() => show('rename')}>
            <LineIcon icon={PencilEdit02Icon} />
            {t('sidebar.manuscripts.rename')}
          </DropdownMenuItem>
          <CloseBookMenuContext value={() => setOpen(false)}>{children}</CloseBookMenuContext>
          <DropdownMenuSeparator />
          <DropdownMenuItem onClick={() => show('customize')}>
            <LineIcon icon={PaintBoardIcon} />
            {t('overview.customizeBookEllipsis')}
          </DropdownMenuItem>
          <SidebarDefaultsMenuEntry projectId={id} scope={{ kind: 'project' }} />
          <DropdownMenuSeparator />
          <DuplicateProjectItem projectId={id} />
          {project.archived !== 1 && (
            <DropdownMenuItem onClick={archive}>
              <LineIcon icon={ArchiveIcon} />
              {t('common.shared.archive')}
            </DropdownMenuItem>
          )}
          <DropdownMenuSeparator />
          <DropdownMenuItem variant="destructive" onClick={() => show('delete')}>
            <LineIcon icon={Delete02Icon} />
            {t('common.deleteEllipsis')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <Popover open={shown === 'rename'} onOpenChange={() => close('rename')}>
        <PopoverContent {...beside} aria-label={t('overview.renameBook')} className="w-64">
          <RenameBookForm
            name={name}
            onRename={next => change({ name: next })}
            onDone={() => close('rename')}
          />
        </PopoverContent>
      </Popover>
      <Popover open={shown === 'customize'} onOpenChange={() => close('customize')}>
        <PopoverContent {...beside} aria-label={t('overview.customizeBook')}>
          <CustomizeBook project={project} onPreview={onPreview} />
        </PopoverContent>
      </Popover>
      <DeleteProjectDialog
        project={project}
        open={shown === 'delete'}
        onClose={() => close('delete')}
      />
    </>
  )
}
