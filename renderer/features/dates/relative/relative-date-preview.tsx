/*
 * Draws a relative date as a small diagram: the source at one end, the date it leads to at the
 * other, and the duration above. The texts are worked out first, because the picture and its
 * spoken label use the same ones. Time runs from left to right, so the direction decides which end
 * the source takes.
 */
import { useCalendar } from '@pages/foundation/data/calendar/calendar-queries'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DURATION_UNITS, type RelativeShift } from '@shared/calendar/shift-date'
import { type DateValue, formatDateRange } from '@shared/concepts/date-values'

type RelativeDatePreviewProps = RelativeShift & {
  readonly projectId: number
  readonly source: string
  readonly resolved?: DateValue | null
}

/** The anchor, an arrow as long as the duration, and the date that it leads to. */
export function RelativeDatePreview({
  projectId,
  source,
  resolved,
  direction,
  duration,
}: RelativeDatePreviewProps) {
  const { t } = useTranslation()
  const { calendar } = useCalendar(projectId)
  // Without a resolved date the `&&` yields null or undefined, and `??` puts the pending text in
  // its place.
  const date =
    (resolved && formatDateRange({ start: resolved, end: null }, calendar)) ??
    t('concept.attributes.datePending')
  // Units that are zero or missing drop out, and the rest keep the order of `DURATION_UNITS`. If
  // none is left, `join` gives an empty string, which is why `||` and not `??` leads to the
  // prompt.
  const length =
    DURATION_UNITS.flatMap(unit => {
      const count = duration[unit]
      return count ? `${count} ${t(`concept.attributes.durationUnits.${unit}`, { count })}` : []
    }).join(', ') || t('concept.attributes.setDuration')
  // For "after" the source's circle is at 90 and the date's at 270, with the arrowhead to the
  // right. For "before" all three are mirrored, and the texts below are reversed to stay under
  // their circles.
  const isAfter = direction === 'after'
  return (
    <div
      role="img"
      aria-label={t('concept.attributes.relativePreviewLabel', {
        date,
        duration: length,
        direction: t(`concept.attributes.${direction}`),
        source,
      })}
      className="rounded-md bg-(--wash) p-3 text-center text-xs"
    >
      <p className="font-semibold text-primary-text">{length}</p>
      <svg
        aria-hidden="true"
        viewBox="0 0 360 24"
        fill="none"
        stroke="currentColor"
        strokeWidth={1.5}
        className="text-muted-foreground"
      >
        <path d="M 90 12 H 270" />
        <path d={isAfter ? 'M 176 8 L 184 12 L 176 16' : 'M 184 8 L 176 12 L 184 16'} />
        <circle cx={isAfter ? 90 : 270} cy={12} r={4} className="fill-popover" />
        <circle cx={isAfter ? 270 : 90} cy={12} r={4} className="fill-primary stroke-primary" />
      </svg>
      <div className={`flex gap-2 *:min-w-0 *:flex-1 ${isAfter ? '' : 'flex-row-reverse'}`}>
        <p className="line-clamp-2 text-muted-foreground">{source}</p>
        <p>
          <span className="block text-muted-foreground">{t('concept.attributes.thisDate')}</span>
          <span className="font-semibold">{date}</span>
        </p>
      </div>
    </div>
  )
}
