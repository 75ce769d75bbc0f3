import type { ConceptOption } from '@pages/foundation/concepts/concept-options'
import { Icon } from '@pages/foundation/icons/icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import type { CSSProperties } from 'react'
import type { TimelineRow } from '../layout/vertical-layout'

type ConceptRowBandProps = {
  readonly row: TimelineRow
  readonly concept: ConceptOption
  readonly mainAxisY: number
  readonly onRemove: () => void
}

/** The lower edge of the band is the row's axis. */
export function ConceptRowBand({ row, concept, mainAxisY, onRemove }: ConceptRowBandProps) {
  const { t } = useTranslation()
  return (
    <div
      data-testid="chronology-concept-row"
      data-concept-id={concept.value}
      className="pointer-events-none absolute inset-x-0 border-foreground/15 border-b"
      style={{ top: mainAxisY + row.axisOffset - row.rowHeight, height: row.rowHeight }}
    >
      <div
        className="concept-row-label group"
        style={{ '--accent-color': concept.color } as CSSProperties}
      >
        <PageLink
          to={entityPath('concept', Number(concept.value))}
          className="flex min-w-0 items-center gap-1.5 rounded-sm"
        >
          <Icon
            name={concept.icon}
            size={16}
            strokeWidth={1.5}
            style={{ color: concept.iconColor ?? undefined }}
          />
          <span className="truncate" style={concept.textStyle}>
            {concept.label}
          </span>
        </PageLink>
        <Button
          variant="ghost"
          size="iconXs"
          className="invisible group-focus-within:visible group-hover:visible"
          aria-label={t('chronology.conceptRows.remove', { name: concept.label })}
          onClick={onRemove}
        >
          <Glyph name="cross" size={12} />
        </Button>
      </div>
    </div>
  )
}
