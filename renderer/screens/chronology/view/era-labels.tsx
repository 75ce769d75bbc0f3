import { clamp } from '@shared/utils/clamp'
import type { TimelineScale } from '../layout/timeline-scale'

const LABEL_WIDTH = 176

/** The name of each era in view. It stays at the left edge while the era's start is off screen. */
export const EraLabels = ({ scale }: { readonly scale: TimelineScale }) =>
  scale.eraRows.map(({ era, start, valueEnd, renderStart, renderEnd }, index) => {
    const [from, to] = [scale.screenX(renderStart, index), scale.screenX(renderEnd, index)]
    if (!era || to <= 0 || from >= scale.width) return null
    const left = clamp(from + 6, 8, scale.width - 48)
    return (
      <span
        key={start}
        data-testid="chronology-era-row"
        data-era-id={era.id}
        data-row-index={index}
        data-start={start}
        data-end={valueEnd - 1}
        className="pointer-events-none absolute top-3 z-10 truncate rounded-xs bg-background px-1.5 font-semibold text-muted-foreground text-xs"
        style={{ left, maxWidth: clamp(to + 20 - left, 32, LABEL_WIDTH) }}
      >
        {era.abbreviation || era.name}
      </span>
    )
  })
