/*
 * Shows an entity's tags as badges, with a plus button that opens a searchable picker to change
 * them. The list turns its tags into the selected ids and passes the picker a toggle bound to the
 * entity; the button can also be used by itself with other picker props.
 */
import {
  type LabelledEntity,
  useToggleEntityLabel,
} from '@pages/foundation/data/labels/entity-labels'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { SearchableMenu } from '@pages/foundation/kit/menus/menu-search'
import type { Tag } from './tag'
import { TagBadge } from './tag-badge'
import { TagPickerMenu, type TagPickerProps } from './tag-picker-menu'

type CompactTagListProps = LabelledEntity & {
  readonly tags: readonly Tag[]
  /** A tag that goes without saying here; the picker still has it. */
  readonly hiddenTagId?: number
  readonly triggerAriaLabel: string
}

/** The tags of a card, and a button that changes them. */
export function CompactTagList({
  tags,
  hiddenTagId,
  triggerAriaLabel,
  ...entity
}: CompactTagListProps) {
  // The rest props are the fields that identify the entity. They go to the toggle here and to the
  // picker below.
  const toggle = useToggleEntityLabel(entity)
  // The hidden tag is left out of the badges but not of the selected ids, so the picker still
  // shows it as chosen.
  return (
    <div className="tag-row">
      {tags
        .filter(({ id }) => id !== hiddenTagId)
        .map(({ id, name, color }) => (
          <TagBadge key={id} name={name} color={color} />
        ))}
      <TagPickerButton
        {...entity}
        ariaLabel={triggerAriaLabel}
        selectedLabelIds={tags.map(({ id }) => id)}
        onToggleLabel={toggle}
      />
    </div>
  )
}

type TagPickerButtonProps = TagPickerProps & { readonly ariaLabel: string; readonly label?: string }

/**
 * The trigger shows nothing but a plus, so ariaLabel serves as both its accessible name and its
 * tooltip; label ends up in a data attribute.
 */
export const TagPickerButton = ({ ariaLabel, label, ...picker }: TagPickerButtonProps) => (
  <SearchableMenu>
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger
        aria-label={ariaLabel}
        title={ariaLabel}
        data-label={label}
        aria-haspopup="dialog"
        className="chip tag-add"
      >
        <Glyph name="plus" size={12} />
      </DropdownMenuTrigger>
      <DropdownMenuContent hasField className="w-56">
        <TagPickerMenu {...picker} />
      </DropdownMenuContent>
    </DropdownMenu>
  </SearchableMenu>
)
