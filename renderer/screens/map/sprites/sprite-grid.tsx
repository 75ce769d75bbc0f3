import type { MapIconDefinition } from '@pages/features/maps/sprites/sprite-definition'
import { useElementSize } from '@pages/foundation/kit/watch/use-element-size'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useVirtualizer } from '@tanstack/react-virtual'
import { type ReactNode, useRef } from 'react'

/** A choice and the gap beside or below it. */
const CELL = 60

type Props = {
  readonly sprites: readonly MapIconDefinition[]
  readonly renderChoice: (sprite: MapIconDefinition) => ReactNode
}

/** Mounts only the rows in and near view. */
export function SpriteGrid({ sprites, renderChoice }: Props) {
  const { t } = useTranslation()
  const scroller = useRef<HTMLElement>(null)
  const [size, measure] = useElementSize()
  const columns = Math.max(1, Math.floor(((size?.width ?? 256) + 4) / CELL))
  const rows = useVirtualizer({
    count: Math.ceil(sprites.length / columns),
    getScrollElement: () => scroller.current,
    estimateSize: () => CELL,
    overscan: 4,
  })
  return (
    <section
      ref={scroller}
      data-sprite-scroller
      aria-label={t('mapEditor.spriteTray.library')}
      className="min-h-32 min-w-0 flex-1 overflow-y-auto"
    >
      {sprites.length === 0 && (
        <p className="pt-8 text-center text-muted-foreground">
          {t('mapEditor.spriteTray.noMatches')}
        </p>
      )}
      <div ref={measure} className="relative" style={{ height: rows.getTotalSize() }}>
        {rows.getVirtualItems().map(({ index, start }) => (
          <div
            key={index}
            className="absolute inset-x-0 grid gap-1"
            style={{ top: start, gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}
          >
            {sprites.slice(index * columns, (index + 1) * columns).map(renderChoice)}
          </div>
        ))}
      </div>
    </section>
  )
}
