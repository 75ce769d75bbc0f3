/*
 * Turns the two exclusion fields of an item into menu switches and into a mark on its row. The
 * fields become booleans with toggle callbacks, which the switches then call; the mark takes the
 * booleans alone and has no part in changing them. Word count and outline are independent, so an
 * item can be kept out of either, both or neither.
 */
import PenOffIcon from '@hugeicons/core-free-icons/PenOffIcon'
import StructureFailIcon from '@hugeicons/core-free-icons/StructureFailIcon'
import ViewOffIcon from '@hugeicons/core-free-icons/ViewOffIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenuSeparator,
  DropdownMenuSwitchItem,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'

export type ExclusionItemsProps = {
  readonly isExcludedFromWordCount?: boolean
  /**
   * Without this callback the switch is left out. With a locked reason it stays in view, dimmed
   * and with the reason as its title, but switching it calls nothing and leaves the menu open.
   */
  readonly onToggleExcludeFromWordCount?: () => void
  /** Why the word count can't be decided here: something above has decided it. */
  readonly wordCountExclusionLockedReason?: string
  readonly isExcludedFromOutline?: boolean
  readonly onToggleExcludeFromOutline?: () => void
}

/**
 * Stored as numbers: 1 means excluded, while 0 and null both count as included.
 */
type Excludable = {
  readonly exclude_from_word_count: number | null
  readonly exclude_from_outline: number | null
}

/** The state of the entries for a segment or folder, and what they change of it. */
export function exclusionsOf(
  item: Excludable,
  change: (fields: { exclude_from_word_count?: 0 | 1; exclude_from_outline?: 0 | 1 }) => void,
): ExclusionItemsProps {
  const isExcludedFromWordCount = item.exclude_from_word_count === 1
  const isExcludedFromOutline = item.exclude_from_outline === 1
  return {
    isExcludedFromWordCount,
    isExcludedFromOutline,
    // Each callback sends its own field alone, so the other setting is left out of the change. A
    // stored null reads as false and toggles to 1; a stored 1 toggles to 0.
    onToggleExcludeFromWordCount: () =>
      change({ exclude_from_word_count: isExcludedFromWordCount ? 0 : 1 }),
    onToggleExcludeFromOutline: () =>
      change({ exclude_from_outline: isExcludedFromOutline ? 0 : 1 }),
  }
}

/** The entries that keep a thing out of the word count and out of the outline. */
export function ExclusionItems({
  isExcludedFromWordCount = false,
  onToggleExcludeFromWordCount,
  wordCountExclusionLockedReason: lockedReason,
  isExcludedFromOutline = false,
  onToggleExcludeFromOutline,
}: ExclusionItemsProps) {
  const { t } = useTranslation()
  // Leaves early so that the separator at the end isn't drawn without a switch above it.
  if (!onToggleExcludeFromWordCount && !onToggleExcludeFromOutline) return null
  return (
    <>
      {onToggleExcludeFromWordCount && (
        <DropdownMenuSwitchItem
          checked={isExcludedFromWordCount}
          closeOnClick={!lockedReason}
          aria-disabled={lockedReason ? true : undefined}
          title={lockedReason}
          className={lockedReason && 'cursor-not-allowed opacity-45'}
          onCheckedChange={() => lockedReason || onToggleExcludeFromWordCount()}
        >
          <LineIcon icon={PenOffIcon} />
          {t('sidebar.items.excludeFromWordCount')}
        </DropdownMenuSwitchItem>
      )}
      {onToggleExcludeFromOutline && (
        <DropdownMenuSwitchItem
          checked={isExcludedFromOutline}
          closeOnClick
          onCheckedChange={onToggleExcludeFromOutline}
        >
          <LineIcon icon={StructureFailIcon} />
          {t('sidebar.items.excludeFromOutline')}
        </DropdownMenuSwitchItem>
      )}
      <DropdownMenuSeparator />
    </>
  )
}

type SidebarExclusionMarkProps = {
  readonly excludedFromWordCount: boolean
  readonly excludedFromOutline: boolean
}

/** Shows on a row what the thing is kept out of. */
export function SidebarExclusionMark({
  excludedFromWordCount,
  excludedFromOutline,
}: SidebarExclusionMarkProps) {
  const { t } = useTranslation()
  if (!excludedFromWordCount && !excludedFromOutline) return null
  const isBoth = excludedFromWordCount && excludedFromOutline
  // Holds the right icon when one exclusion applies; when both do, the mark shows the third icon
  // instead.
  const icon = excludedFromWordCount ? PenOffIcon : StructureFailIcon
  // An exclusion that doesn't apply yields false and is filtered out, so one text stands alone and
  // two are joined by a comma. The result is both the accessible name and the title.
  const name = [
    excludedFromWordCount && t('sidebar.items.excludedFromWordCount'),
    excludedFromOutline && t('sidebar.items.excludeFromOutline'),
  ]
    .filter(Boolean)
    .join(', ')
  return (
    <span role="img" aria-label={name} title={name}>
      <LineIcon icon={isBoth ? ViewOffIcon : icon} size={13} />
    </span>
  )
}
