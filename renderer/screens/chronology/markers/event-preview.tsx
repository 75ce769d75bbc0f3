/*
 * Renders the popover content for one timeline event: the entities that carry its date, the date
 * as text, and buttons to pin the label or to edit. An event can bundle several date sources, so
 * pinning acts on all of them at once, while editing is offered only for a single source, where
 * the target is unambiguous. Removing a date is not done here: the chosen source goes up through
 * onRemoveDate, and the caller decides what follows.
 */
import PencilEdit01Icon from '@hugeicons/core-free-icons/PencilEdit01Icon'
import { useSetTimelineLabelPinned } from '@pages/foundation/data/attributes/use-pin-timeline-label'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import type { Calendar } from '@shared/calendar/calendar'
import type { DurationUnit } from '@shared/calendar/shift-date'
import { entityPath } from '@shared/content/entity-path'
import {
  type DateSource,
  type EntryDate,
  labelsOf,
  type TimelineEvent,
} from '../layout/timeline-events'
import { eventDateText } from './event-date-text'
import { RelatedEntities } from './related-entities'

type EventPreviewProps = {
  readonly projectId: number
  readonly calendar: Calendar
  readonly event: TimelineEvent
  readonly onRemoveDate: (source: DateSource) => void
}

export function EventPreview({ projectId, calendar, event, onRemoveDate }: EventPreviewProps) {
  const { t } = useTranslation()
  const goTo = useGoTo()
  const pin = useSetTimelineLabelPinned(projectId)
  const { dateSources, isPinned } = event
  // An event must come with at least one source. This one is read only when the edit button is
  // clicked, and that button exists only if it is the sole source.
  const first = dateSources[0]!
  return (
    <>
      <RelatedEntities {...{ event, onRemoveDate }} />
      <div className="grid gap-0.5 border-border border-y bg-muted/60 p-3 text-center">
        <p className="text-muted-foreground text-xs">{labelsOf(dateSources)}</p>
        <p className="text-balance font-serif text-base">{eventDateText(event.date, calendar)}</p>
        {dateSources.map(({ attributeId, date }) => (
          <RelativeDateDisclosure key={attributeId} date={date} />
        ))}
      </div>
      <div className="flex flex-wrap justify-between p-1">
        <Button
          variant="ghost"
          size="sm"
          aria-pressed={isPinned}
          onClick={() =>
            pin.mutate({
              attributeIds: dateSources.map(source => source.attributeId),
              pinned: !isPinned,
            })
          }
        >
          {t(`chronology.disclosure.${isPinned ? 'hideLabel' : 'keepLabel'}`)}
        </Button>
        {dateSources.length === 1 && (
          <Button
            variant="ghost"
            size="sm"
            data-testid="timeline-event-preview-edit"
            onClick={() => goTo(entityPath(first.entityType, first.entityId))}
          >
            <LineIcon icon={PencilEdit01Icon} size={14} />
            {t('common.edit')}
          </Button>
        )}
      </div>
    </>
  )
}

function RelativeDateDisclosure({ date }: { readonly date: EntryDate }) {
  // The hook stands before the early return, as hooks must run in the same order on every render.
  const { t } = useTranslation()
  const source = date.relative_source_label
  // without a name while what it counts from lies in the trash
  if (!date.relative_duration || !date.relative_direction || !source) return null
  // Each unit becomes its own translated part, in the object's key order: { days: 7 } gives "7
  // days", and further units are joined with commas.
  const duration = Object.entries(date.relative_duration)
    .map(([unit, count]) => t(`chronology.disclosure.${unit as DurationUnit}`, { count }))
    .join(', ')
  // A date that names no endpoint counts from the start of its source.
  const endpoint = t(`chronology.disclosure.${date.relative_source_endpoint ?? 'start'}`)
  return (
    <p className="text-muted-foreground text-xs">
      {t(`chronology.disclosure.${date.relative_direction}`, {
        duration,
        endpoint,
        source,
      })}
    </p>
  )
}
