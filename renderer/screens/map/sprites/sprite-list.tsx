import Layers01Icon from '@hugeicons/core-free-icons/Layers01Icon'
import { mapIconCatalogById } from '@pages/features/maps/sprites/sprite-catalog'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useVirtualizer } from '@tanstack/react-virtual'
import { useEffect, useMemo, useRef } from 'react'
import { useMapEditor, useMapState, useToolState } from '../editing/map-editor'
import { focusStampFromList } from '../editing/selection-edits'
import type { MapStamp } from '../state/map-state'
import { SpritePreviewCanvas } from './sprite-preview-canvas'

/** The stamps of the map, the topmost first. */
export function SpriteList() {
  const { t } = useTranslation()
  const editor = useMapEditor()
  const icons = useMapState(({ layers }) => layers.icons)
  const selectedIds = useToolState('selectedStampIds')
  const stamps = useMemo(() => icons.toReversed(), [icons])
  const scroller = useRef<HTMLDivElement>(null)
  const rows = useVirtualizer({
    count: stamps.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => 56,
    gap: 2,
    overscan: 8,
  })
  const focused = stamps.findIndex(({ id }) => id === selectedIds.at(-1))
  useEffect(() => {
    if (focused >= 0) rows.scrollToIndex(focused)
  }, [focused, rows])

  return (
    <div ref={scroller} className="h-full overflow-y-auto">
      {stamps.length === 0 && (
        <p className="pt-8 text-center text-muted-foreground">{t('mapEditor.spriteList.empty')}</p>
      )}
      <div className="relative" style={{ height: rows.getTotalSize() }}>
        {rows.getVirtualItems().map(({ index, start }) => {
          const stamp = stamps[index]!
          return (
            <button
              key={stamp.id}
              type="button"
              aria-pressed={selectedIds.includes(stamp.id)}
              className="map-row absolute h-14"
              style={{ top: start }}
              onClick={() => focusStampFromList(editor, stamp.id)}
            >
              <StampSummary stamp={stamp} />
            </button>
          )
        })}
      </div>
    </div>
  )
}

export function StampSummary({ stamp }: { readonly stamp: MapStamp }) {
  const { t } = useTranslation()
  const sprite = mapIconCatalogById.get(stamp.iconId)
  return (
    <>
      <span className="map-tile size-12 flex-none">
        {sprite ? (
          <SpritePreviewCanvas definition={sprite} size={40} tints={stamp.tintHexes} />
        ) : (
          <LineIcon icon={Layers01Icon} />
        )}
      </span>
      <span className="grid">
        <span className="truncate">{sprite?.label ?? stamp.iconId}</span>
        <span className="text-xs text-muted-foreground tabular-nums">
          {t('mapEditor.spriteList.spriteMeta', {
            x: Math.round(stamp.x),
            y: Math.round(stamp.y),
            scale: Math.round(stamp.scale * 100),
          })}
        </span>
      </span>
    </>
  )
}
