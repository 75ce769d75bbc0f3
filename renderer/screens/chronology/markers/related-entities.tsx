/*
 * Lists the entities behind one timeline event, each as a row that links to its page and offers to
 * open it in a new tab or to remove its date. RelatedEntities works out what differs between
 * concepts and segments, such as colour, icon and second line, and hands it to RelatedEntityRow,
 * which knows only a kind and an id. The row picks its own dates out of the event's sources by
 * that pair, and a chosen one goes to onRemoveDate; nothing is deleted here.
 */
import ArrowUpRight01Icon from '@hugeicons/core-free-icons/ArrowUpRight01Icon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import { ConceptIcon } from '@pages/foundation/concepts/concept-icon'
import {
  colorForSurface,
  conceptColorStyle,
  useSurface,
} from '@pages/foundation/concepts/concept-style'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { Icon } from '@pages/foundation/icons/icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink, useOpenTab } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import type { CSSProperties, ReactNode } from 'react'
import type { DateSource, TimelineEvent } from '../layout/timeline-events'

type RelatedEntitiesProps = {
  readonly event: TimelineEvent
  readonly onRemoveDate: (source: DateSource) => void
}

/** The concepts, then the segments, that carry an event's date. */
export function RelatedEntities(props: RelatedEntitiesProps) {
  // The names lie on a popover, so concept and segment colours alike are adapted to that surface
  // before they reach a row.
  const surface = useSurface('popover')
  // Called once for the whole list: the returned function looks up each concept's hint, which
  // keeps the hook itself out of the loop.
  const hintOf = useNamesakeHints()
  return (
    <ul className="max-h-64 overflow-y-auto p-1">
      {props.event.concepts.map(({ id, name, icon, color, type }) => (
        <RelatedEntityRow
          key={`concept-${id}`}
          kind="concept"
          {...props}
          {...{ id, name }}
          nameStyle={conceptColorStyle(color, type?.color, surface)}
          icon={<ConceptIcon {...{ icon, type, surface }} />}
        >
          <span className="block truncate text-muted-foreground text-xs">
            {hintOf('concept', id)}
          </span>
        </RelatedEntityRow>
      ))}
      {props.event.segments.map(({ id, name, folderColor, folderIcon, folderName }) => (
        <RelatedEntityRow
          key={`segment-${id}`}
          kind="segment"
          {...props}
          {...{ id, name }}
          nameStyle={{ color: colorForSurface(folderColor, surface) }}
          icon={<LineIcon icon={File02Icon} />}
        >
          {folderName && (
            <span className="flex items-center gap-1 text-muted-foreground text-xs">
              {folderIcon && <Icon name={folderIcon} size={12} />}
              <span className="truncate">{folderName}</span>
            </span>
          )}
        </RelatedEntityRow>
      ))}
    </ul>
  )
}

type RelatedEntityRowProps = RelatedEntitiesProps & {
  readonly kind: DateSource['entityType']
  readonly id: number
  readonly name: string
  /**
   * Its color is used twice: for the name itself and, on the list item, for the highlight drawn in
   * the current colour.
   */
  readonly nameStyle: CSSProperties
  readonly icon: ReactNode
  /**
   * What stands below the name: the namesake hint of a concept, or the folder of a segment if it
   * has one.
   */
  readonly children?: ReactNode
}

function RelatedEntityRow({
  event,
  kind,
  id,
  name,
  nameStyle,
  icon,
  children,
  onRemoveDate,
}: RelatedEntityRowProps) {
  const { t } = useTranslation()
  const openTab = useOpenTab()
  const path = entityPath(kind, id)
  // Both parts are compared, as an id alone doesn't say whether it belongs to a concept or a
  // segment. An entity that carries the event's date through two attributes gets two entries in
  // its menu, told apart by their labels.
  const dates = event.dateSources.filter(
    source => source.entityType === kind && source.entityId === id,
  )
  // The item sets the text colour so that bg-current tints the highlight in the entity's own
  // colour. The actions are hidden by opacity only, which leaves them focusable by keyboard, and
  // they stay visible while their menu is open, even if the pointer leaves the row.
  return (
    <li
      data-testid={`chronology-related-${kind}-${id}`}
      className="group flex items-center rounded-sm pe-1 focus-within:bg-current/12 hover:bg-current/12"
      style={{ color: nameStyle.color }}
    >
      <PageLink
        to={path}
        className="flex min-w-0 flex-1 items-center gap-2 rounded-sm px-2 py-1.5 -outline-offset-2 *:first:flex-none"
      >
        {icon}
        <span className="min-w-0">
          <span
            // the entity's colour is readable on the popup, but not on a highlighted row
            className="block truncate font-serif text-base group-focus-within:text-foreground! group-hover:text-foreground!"
            style={nameStyle}
          >
            {name}
          </span>
          {children}
        </span>
      </PageLink>
      <div className="flex opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 has-data-popup-open:opacity-100">
        <Button
          variant="ghost"
          size="iconXs"
          tooltip={t('chronology.eventPreview.openInNewTab', { name })}
          onClick={() => openTab(path)}
        >
          <LineIcon icon={ArrowUpRight01Icon} size={14} />
        </Button>
        <DropdownMenu modal={false}>
          <DropdownMenuTrigger
            render={
              <Button
                variant="ghost"
                size="iconXs"
                aria-label={t('chronology.eventPreview.dateActions', { name })}
              />
            }
          >
            <LineIcon icon={MoreHorizontalIcon} size={14} />
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end" className="w-auto max-w-80">
            {dates.map(source => (
              <DropdownMenuItem
                key={source.attributeId}
                variant="destructive"
                onClick={() => onRemoveDate(source)}
              >
                <LineIcon icon={Delete02Icon} />
                <span className="truncate">
                  {t('chronology.eventPreview.removeDate', { name: source.label })}
                </span>
              </DropdownMenuItem>
            ))}
          </DropdownMenuContent>
        </DropdownMenu>
      </div>
    </li>
  )
}
