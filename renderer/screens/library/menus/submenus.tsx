/*
 * Holds the building blocks that the menus of books, series and shelves have in common: a submenu
 * with an icon, a list to choose one item from, an entry to type a name, and the pair for moving a
 * book one place. They keep no state and run no mutations. What is chosen or typed goes to the
 * caller's callbacks, and the caller decides what is stored and when the menu closes.
 */
import ArrowDataTransferHorizontalIcon from '@hugeicons/core-free-icons/ArrowDataTransferHorizontalIcon'
import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { RenameSubmenu } from '@pages/foundation/kit/menus/rename-submenu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { MAX_LIBRARY_NAME_LENGTH } from '@shared/library/library-rules'
import type { ReactNode } from 'react'

type SubmenuProps = {
  readonly icon: IconSvgElement
  readonly label: string
  readonly disabled?: boolean
  readonly children: ReactNode
}

export const Submenu = ({ icon, label, disabled, children }: SubmenuProps) => (
  <DropdownMenuSub>
    <DropdownMenuSubTrigger disabled={disabled}>
      <LineIcon icon={icon} />
      {label}
    </DropdownMenuSubTrigger>
    <DropdownMenuSubContent className="max-w-72 min-w-44">{children}</DropdownMenuSubContent>
  </DropdownMenuSub>
)

/**
 * Radio values are strings, so ids go through `String`: null becomes 'null' and matches the first
 * item, while undefined becomes 'undefined', which matches none and leaves the list without a
 * mark. The comparison on click uses the real ids, so with undefined every item can be chosen.
 */
type ChoicesProps = {
  /** The name of the choice with the id null: the default shelf, or no series. */
  readonly nullName: string
  /**
   * Without the null choice, which is put in front of these.
   */
  readonly choices: readonly { readonly id: number; readonly name: string }[]
  /** Undefined when none is chosen. */
  readonly chosenId: number | null | undefined
  /** Not called for the current choice. */
  readonly onChoose: (id: number | null) => void
}

/** A list of shelves or of series. */
export const Choices = ({ nullName, choices, chosenId, onChoose }: ChoicesProps) => (
  <DropdownMenuRadioGroup value={String(chosenId)}>
    {[{ id: null, name: nullName }, ...choices].map(({ id, name }) => (
      <DropdownMenuRadioItem
        key={id}
        closeOnClick
        value={String(id)}
        onClick={() => id !== chosenId && onChoose(id)}
      >
        <span className="truncate">{name}</span>
      </DropdownMenuRadioItem>
    ))}
  </DropdownMenuRadioGroup>
)

type NameEntryProps = {
  readonly kind: 'shelf' | 'series'
  /** Without one, the entry names something new. */
  readonly name?: string
  /**
   * Returns a promise, which goes on to `RenameSubmenu`. Callers that want the menu closed
   * afterwards chain that to the promise themselves.
   */
  readonly onName: (name: string) => Promise<unknown>
}

/**
 * The last part of the translation keys. Renaming a series, for example, gives
 * `overview.library.renameSeries`.
 */
const NAME_TEXTS = {
  shelf: { create: 'newShelf', rename: 'renameShelf', placeholder: 'shelfName' },
  series: { create: 'newSeries', rename: 'renameSeries', placeholder: 'seriesName' },
} as const

/**
 * One component for both creating and renaming: whether there is a name decides on the plus icon,
 * the label and the text the field starts with.
 */
export function NameEntry({ kind, name, onName }: NameEntryProps) {
  const { t } = useTranslation()
  const texts = NAME_TEXTS[kind]
  return (
    <RenameSubmenu
      icon={name ? undefined : <Glyph name="plus" size={16} />}
      label={t(`overview.library.${name ? texts.rename : texts.create}`)}
      placeholder={t(`overview.library.${texts.placeholder}`)}
      currentName={name ?? ''}
      maxLength={MAX_LIBRARY_NAME_LENGTH}
      onRename={onName}
    />
  )
}

/** An entry without its action is disabled. */
export function BookReorderSubmenu({
  onEarlier,
  onLater,
}: {
  /**
   * Leave it out when the book can't move this way. The submenu itself stays usable as long as the
   * other direction is given, as for a book at one end of its row.
   */
  readonly onEarlier?: () => void
  readonly onLater?: () => void
}) {
  const { t } = useTranslation()
  return (
    <Submenu
      icon={ArrowDataTransferHorizontalIcon}
      label={t('overview.reorder')}
      disabled={!onEarlier && !onLater}
    >
      <DropdownMenuItem disabled={!onEarlier} onClick={onEarlier}>
        {t('overview.moveEarlier')}
      </DropdownMenuItem>
      <DropdownMenuItem disabled={!onLater} onClick={onLater}>
        {t('overview.moveLater')}
      </DropdownMenuItem>
    </Submenu>
  )
}
