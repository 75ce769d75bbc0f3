/*
 * Draws the tool's footprint at the size it has on the map, by multiplying map lengths by the
 * current zoom. Tools other than the brush, the eraser and the icon tool show nothing, nor does an
 * icon missing from the catalog.
 */
import { mapIconCatalogById } from '@pages/features/maps/sprites/sprite-catalog'
import { useMapState, useToolSetting, useToolState } from '../editing/map-editor'
import { SpritePreviewCanvas } from '../sprites/sprite-preview-canvas'
import { STAMP_SIDE } from '../state/defaults'

/** What follows the pointer: the disc of the brush and the eraser, or the sprite about to be placed. */
export function ToolCursor() {
  const tool = useToolState('selectedTool')
  const zoom = useMapState(({ view }) => view.zoom)
  const [brushSize] = useToolSetting('brushSize')
  const [iconId] = useToolSetting('selectedIconId')
  const [scale] = useToolSetting('iconStampScale')
  const [tints] = useToolSetting('iconStampTints')

  if (tool === 'brush' || tool === 'eraser') {
    // The radius is at least 8 map pixels: at zoom 1, size 10 gives a side of 40, but size 3 gives
    // 16.
    const side = 2 * Math.max(8, 2 * brushSize) * zoom
    return <div className="map-brush-disc" style={{ width: side, height: side }} />
  }
  const sprite = mapIconCatalogById.get(iconId ?? '')
  if (tool !== 'icon' || !sprite) return null
  const side = STAMP_SIDE * scale * zoom
  return (
    <div className="opacity-60" style={{ width: side, height: side }}>
      <SpritePreviewCanvas definition={sprite} size={256} tints={tints} className="size-full" />
    </div>
  )
}
