import { formatCount } from '@pages/foundation/format/numbers'
import { Tooltip, TooltipContent, TooltipTrigger } from '@pages/foundation/kit/popups/tooltip'
import { useTranslation } from '@pages/foundation/texts/translate'
import { OTHERS_COLOR, RANK_COLORS, type RankedSegment } from './segment-ranking'

export function SegmentDistribution({
  rows,
  label,
}: {
  readonly rows: readonly RankedSegment[]
  readonly label: string
}) {
  const { t } = useTranslation()
  const others = {
    id: 'others',
    name: t('dashboard.progress.otherSegments'),
    value: rows.slice(RANK_COLORS.length).reduce((sum, { value }) => sum + value, 0),
    color: OTHERS_COLOR,
  }
  const pieces = [...rows.slice(0, RANK_COLORS.length), others].filter(({ value }) => value > 0)
  if (pieces.length === 0)
    return <p className="empty-state">{t('dashboard.progress.noDistribution')}</p>
  return (
    <fieldset aria-label={label} className="flex h-3 gap-0.5">
      {pieces.map(({ id, name, value, color }) => (
        <Tooltip key={id}>
          <TooltipTrigger
            aria-label={name}
            className="cursor-default rounded-xs"
            style={{ flex: `${value} 0 0`, background: color }}
          />
          <TooltipContent>
            {name} · {formatCount(value)}
          </TooltipContent>
        </Tooltip>
      ))}
    </fieldset>
  )
}
