/*
 * Lets the writer pick the date that a relative date is counted from. A button shows the chosen
 * anchor, and its popup lists the candidates behind a search field. The choice isn't kept here: a
 * click goes out through `onChoose`, and the button changes when the caller passes a new `anchor`.
 * The names of the search, the label on the button and the icons come from shared helpers, so an
 * anchor looks alike in the button and in the list.
 */
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import { ConceptIcon } from '@pages/foundation/concepts/concept-icon'
import { conceptColorStyle, useSurface } from '@pages/foundation/concepts/concept-style'
import type { RelativeDateCandidate } from '@pages/foundation/data/attributes/attribute-dates'
import { useCalendar } from '@pages/foundation/data/calendar/calendar-queries'
import { useAliases } from '@pages/foundation/data/mentions/concept-link-lookup'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { MenuOfNames } from '@pages/foundation/kit/menus/menu-of-names'
import { SearchableMenu } from '@pages/foundation/kit/menus/menu-search'
import { NameHint } from '@pages/foundation/kit/name-hint'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { formatDateRange, toDateRangeValue } from '@shared/concepts/date-values'

/**
 * The button and the search share this text, so what is read on the button can also be typed to
 * find it. An entity "Anna" with the key "born" gives "Anna: born"; without an anchor it is the
 * prompt to choose one.
 */
export const anchorLabel = (anchor: RelativeDateCandidate | undefined, t: Translate) =>
  anchor ? `${anchor.entity_name}: ${anchor.key}` : t('timeSystem.datePicker.chooseAnchor')

/**
 * `anchor` isn't looked up among `candidates`, so the button can name a date that the list doesn't
 * hold.
 */
type AnchorMenuProps = {
  readonly projectId: number
  readonly anchor: RelativeDateCandidate | undefined
  readonly candidates: readonly RelativeDateCandidate[]
  readonly onChoose: (candidate: RelativeDateCandidate) => void
}

/**
 * Only the button needs `anchor`. The other props go on to `AnchorItems` by spread, so a prop
 * added to the type reaches the list without a change here.
 */
export function AnchorMenu({ anchor, ...list }: AnchorMenuProps) {
  const { t } = useTranslation()
  const surface = useSurface('popover')
  return (
    <SearchableMenu>
      <DropdownMenu modal={false}>
        <DropdownMenuTrigger
          aria-haspopup="dialog"
          render={<Button variant="outline" className="min-w-0 font-normal" />}
        >
          {anchor && <AnchorIcon candidate={anchor} surface={surface} />}
          <span className="flex-1 truncate text-start">{anchorLabel(anchor, t)}</span>
          <Glyph name="chevronDown" />
        </DropdownMenuTrigger>
        <DropdownMenuContent hasField className="w-auto min-w-(--anchor-width) max-w-96">
          <AnchorItems {...list} surface={surface} />
        </DropdownMenuContent>
      </DropdownMenu>
    </SearchableMenu>
  )
}

/**
 * A component of its own, so that the list is built only while the menu is open. Each date is said: somebody may have
 * several of one name.
 */
function AnchorItems({
  projectId,
  candidates,
  onChoose,
  surface,
}: Omit<AnchorMenuProps, 'anchor'> & { readonly surface: string }) {
  const { t } = useTranslation()
  const hintOf = useNamesakeHints()
  // Aliases are kept by concept id, so they are asked for only when the candidate is a concept.
  // For other entities the `|| []` gives the spread an empty list instead of `false`.
  const aliasesOf = useAliases(projectId)
  const { calendar } = useCalendar(projectId)
  // A candidate is found by its label, by its key alone or by an alias of its concept. The hint
  // joins the date and the namesake hint, and `filter(Boolean)` drops an empty one so that no
  // separator is left hanging.
  return (
    <MenuOfNames
      items={candidates}
      namesOf={candidate => [
        anchorLabel(candidate, t),
        candidate.key,
        ...((candidate.entity_type === 'concept' && aliasesOf(candidate.entity_id)) || []),
      ]}
      placeholder={t('timeSystem.datePicker.searchAnchors')}
      whyNothing={why =>
        t(`timeSystem.datePicker.${why === 'empty' ? 'noAnchors' : 'noMatchingAnchors'}`)
      }
      renderItem={candidate => (
        <DropdownMenuItem key={candidate.id} onClick={() => onChoose(candidate)}>
          <AnchorIcon candidate={candidate} surface={surface} />
          <span className="truncate">
            <span
              className="in-data-highlighted:text-inherit!"
              style={conceptColorStyle(
                candidate.type_color,
                candidate.inherited_type_color,
                surface,
              )}
            >
              {candidate.entity_name}
            </span>
            : {candidate.key}
          </span>
          <NameHint
            text={[
              formatDateRange(toDateRangeValue(candidate.date), calendar),
              hintOf(candidate.entity_type, candidate.entity_id),
            ]
              .filter(Boolean)
              .join(' · ')}
          />
        </DropdownMenuItem>
      )}
    />
  )
}

/**
 * A segment has no icon of its own here and gets the file icon. Any other entity is drawn as a
 * concept, with its own icon and the icon and inherited colour of its type.
 */
const AnchorIcon = ({
  candidate,
  surface,
}: {
  readonly candidate: RelativeDateCandidate
  readonly surface: string
}) =>
  candidate.entity_type === 'segment' ? (
    <LineIcon icon={File02Icon} size={14} className="flex-none" />
  ) : (
    <ConceptIcon
      icon={candidate.icon}
      type={{ icon: candidate.type_icon, color: candidate.inherited_type_color }}
      surface={surface}
      size={14}
    />
  )
