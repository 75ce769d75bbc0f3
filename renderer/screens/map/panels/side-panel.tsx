/*
 * Lays out the panel beside the map and decides which settings fill it. The layer switch writes to
 * the shared tool state; the area below reads the selected tool and layer from there and picks a
 * panel. For some tools the panel of the selected element takes precedence, and a short hint
 * stands in when nothing is selected. The selection is stored as ids, which are looked up in the
 * map state or the loaded pins during rendering.
 */
import { useMapPins } from '@pages/foundation/data/maps/maps'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMapEditor, useMapState, useToolState } from '../editing/map-editor'
import { type MapLayer, selectLayer } from '../editing/tool-state'
import { PinPanel } from '../pins/pin-panel'
import { PinStylePanel } from '../pins/pin-style-panel'
import { byId } from '../state/layer-edits'
import { EraserPanel } from './eraser-panel'
import { Hint, PanelSection } from './panel-parts'
import { RegionPanel } from './region-panel'
import { RoadPanel, SelectedPathPanel } from './road-panel'
import { SpritePanel } from './sprite-panel'
import { TerrainPanel } from './terrain-panel'
import { SelectedTextPanel, TextToolPanel } from './text-panel'
import { VisibilityMenu } from './visibility-menu'

/** Beside the map: the layer switch, then the settings of the tool or of what is selected. */
export function SidePanel() {
  const { t } = useTranslation()
  const { tools } = useMapEditor()
  const option = (value: MapLayer, tooltip: string) => ({
    value,
    tooltip,
    label: t(`mapTools.layers.${value}`),
  })
  // min-h-0 lets the lower area shrink below the height of its content, so it scrolls by itself
  // while the layer switch stays in view.
  return (
    <aside
      aria-label={t('mapTools.panel')}
      className="secondary-sidebar-surface flex w-80 max-w-1/2 flex-none flex-col bg-background text-foreground"
    >
      <div className="flex items-center gap-1 py-2 ps-4 pe-2">
        <SegmentedControl
          className="min-w-0 flex-1 *:min-w-0 *:flex-1 *:px-1"
          value={useToolState('activeMapLayer')}
          options={[
            option('art', t('mapEditor.layers.artTooltip')),
            option('regions', t('mapEditor.layers.interactiveTooltip')),
          ]}
          onValueChange={layer => tools.set(selectLayer(layer))}
        />
        <VisibilityMenu />
      </div>
      <div className="min-h-0 flex-1 overflow-x-hidden overflow-y-auto px-4 pt-1 pb-4">
        <ToolPanel />
      </div>
    </aside>
  )
}

function ToolPanel() {
  const tool = useToolState('selectedTool')
  const layer = useToolState('activeMapLayer')
  // Has to run before the switch because it calls hooks, which React needs in the same order on
  // every render. The five cases that follow first ignore its result.
  const selection = useSelectionPanel()
  switch (tool) {
    case 'brush':
      return <TerrainPanel />
    case 'eraser':
      return <EraserPanel />
    case 'road':
      return <RoadPanel />
    case 'text':
      return <TextToolPanel />
    case 'icon':
      return <SpritePanel />
    case 'pin':
      // Here the selection is added below the tool's own panel instead of replacing it. When there
      // is none, undefined renders nothing.
      return (
        <>
          <PinPanel />
          {selection}
        </>
      )
    case 'stampSelect':
      // On the art layer the sprite panel is the fallback, as it deals with selected stamps
      // itself.
      return selection ?? (layer === 'art' ? <SpritePanel /> : <ToolHint hint="interactive" />)
    default:
      // The type of hint accepts only 'pan' and 'region' from the tools, so a new tool needs its
      // own case or a hint text before this compiles.
      return selection ?? <ToolHint hint={tool} />
  }
}

/** Stamps have theirs inside the sprite panel. */
function useSelectionPanel() {
  // Pins come from their own query by map id and not from the map state. While that query has no
  // data, the optional chaining below yields no pin, so no pin panel appears.
  const { data: pins } = useMapPins(useMapEditor().document.id)
  const pinId = useToolState('selectedPinId')
  const textId = useToolState('selectedTextId')
  const pathId = useToolState('selectedPathId')
  const regionId = useToolState('selectedRegionId')
  const pin = pins?.find(({ id }) => id === pinId)
  const label = useMapState(({ layers }) => byId(layers.text, textId))
  const path = useMapState(({ layers }) => byId(layers.paths, pathId))
  const region = useMapState(({ layers }) => byId(layers.regions, regionId))
  // If several ids are set at once, the order decides: region, path, label, then pin. The key
  // makes React mount a new panel when another element of the same kind is selected, so local
  // state does not carry over from one to the next.
  if (region) return <RegionPanel key={region.id} region={region} />
  if (path) return <SelectedPathPanel key={path.id} path={path} />
  if (label) return <SelectedTextPanel key={label.id} label={label} />
  return pin && <PinStylePanel key={pin.id} pin={pin} />
}

function ToolHint({ hint }: { readonly hint: 'pan' | 'region' | 'interactive' }) {
  const { t } = useTranslation()
  // 'interactive' is not a tool, so it borrows the name of the regions layer as its title.
  const title = hint === 'interactive' ? t('mapTools.layers.regions') : t(`mapTools.tools.${hint}`)
  return (
    <PanelSection title={title}>
      <Hint>{t(`mapTools.hints.${hint}`)}</Hint>
    </PanelSection>
  )
}
