/*
 * Draws the eras as a band of coloured segments, backward eras first and then forward ones, each
 * with a tooltip for its start, end and duration. EraBand only picks the neighbour that may supply
 * a missing end, and EraSegment works out the years and texts from it. The order of both lists
 * therefore matters for the years shown, not just for the layout.
 */
import { Tooltip, TooltipContent, TooltipTrigger } from '@pages/foundation/kit/popups/tooltip'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Era } from '@shared/calendar/calendar'
import { getEraAnchorYear } from '@shared/calendar/eras'

type EraBandProps = {
  /** Both in the order of time. */
  readonly backward: readonly Era[]
  readonly forward: readonly Era[]
}

/** One segment of equal width for each era. */
export const EraBand = ({ backward, forward }: EraBandProps) => (
  <div className="flex h-10 divide-x divide-border overflow-hidden rounded-md">
    {backward.map((era, index) => (
      <EraSegment key={era.id} era={era} next={backward[index - 1]} />
    ))}
    {forward.map((era, index) => (
      <EraSegment key={era.id} era={era} next={forward[index + 1]} />
    ))}
  </div>
)

/** `next` is the era that this one counts towards: for a backward era, the one before it. */
function EraSegment({ era, next }: { readonly era: Era; readonly next: Era | undefined }) {
  const { t } = useTranslation()
  const start = getEraAnchorYear(era)
  // The era's own end year wins, then the anchor year of the neighbour, and null means that the
  // end is open. With an anchor of 1001, no end year and a neighbour at 1500, the era ends in 1500
  // and lasts 1500 - 1001 = 499 years.
  const end = era.end_year ?? (next ? getEraAnchorYear(next) : null)
  // Years of backward eras are negative, so the sign is dropped and the abbreviation tells the
  // direction.
  const yearText = (year: number) => `${Math.abs(year)} ${era.abbreviation ?? ''}`
  // Entries that don't apply are false and are filtered out before joining. Without a start there
  // is a single line, whatever the end. An open end reads as ongoing for a forward era only; a
  // backward one then shows just its start.
  const lines =
    start === null
      ? [t('timeSystem.eras.noDatesDefined')]
      : [
          t('timeSystem.eras.start', { year: yearText(start) }),
          end === null
            ? !era.is_backward && t('timeSystem.eras.ongoing')
            : t('timeSystem.eras.end', { year: yearText(end) }),
          end !== null &&
            `${t('common.duration')}: ${t('chronology.disclosure.years', { count: Math.abs(end - start) })}`,
        ]
  return (
    <Tooltip>
      <TooltipTrigger
        aria-label={era.abbreviation ? `${era.name} (${era.abbreviation})` : era.name}
        className="min-w-0 flex-1 truncate bg-(--wash) px-2 font-semibold text-muted-foreground -outline-offset-2"
        style={
          era.color
            ? {
                background: `color-mix(in oklab, ${era.color} 20%, transparent)`,
                color: `color-mix(in oklab, ${era.color} 35%, var(--foreground))`,
              }
            : undefined
        }
      >
        {era.abbreviation || era.name}
      </TooltipTrigger>
      <TooltipContent className="block whitespace-pre-line">
        <strong className="block">{era.name}</strong>
        {lines.filter(Boolean).join('\n')}
      </TooltipContent>
    </Tooltip>
  )
}
