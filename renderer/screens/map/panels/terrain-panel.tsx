/*
 * Sets how land is painted and how land, coast and sea look. The values live in different places:
 * brush size and land fill are tool settings, the brush mode is a preference of the map, and the
 * terrain style and sea colour belong to the document. One hook supplies the style together with a
 * function that merges changes into it. The coast section wraps that function once more, because
 * its ring settings sit one level deeper.
 */
import { landTextureUrls } from '@pages/features/maps/land-textures'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMapEditor, useMapState, useToolSetting } from '../editing/map-editor'
import { LAND_TEXTURES } from '../land/land-fill'
import { defaultMapState, PLAIN_LAND_COLOR } from '../state/defaults'
import type { Coastline, TerrainStyle } from '../state/map-state'
import { MapColorPickerRow, MapSlider, PercentSlider, SelectRow } from './fields'
import { PanelSection } from './panel-parts'

/**
 * Built once when the module loads and shared by all renders, so it must not be changed. It only
 * supplies default colours to the coast section.
 */
const BLANK = defaultMapState()

function useTerrainStyle() {
  const { document } = useMapEditor()
  // The merge happens inside the edit callback, so it starts from the state handed to the edit and
  // not from the last render. It is shallow: a coastline in the change replaces the whole
  // coastline.
  const patch = (change: Partial<TerrainStyle>, gesture?: string) =>
    document.edit(state => ({ ...state, style: { ...state.style, ...change } }), gesture)
  // as const keeps this a tuple, so that destructuring gives the style and the function their own
  // types instead of a union of both.
  return [useMapState(({ style }) => style), patch] as const
}

export function TerrainPanel() {
  const { t } = useTranslation()
  const { document } = useMapEditor()
  const mode = useMapState(({ tooling }) => tooling.terrainBrushMode)
  // The road panel's width slider edits this same setting with the same range of 4 to 80. Widening
  // only one of them would let the other receive a value outside its range.
  const [brushSize, setBrushSize] = useToolSetting('brushSize')
  const [style, patchStyle] = useTerrainStyle()
  // The mode is saved with setPreferences and not with document.edit, unlike the roughness. The
  // roughness is part of the map's terrain style, so it is not a property of the next brush stroke
  // alone, as its place beside the brush size might suggest.
  return (
    <>
      <PanelSection title={t('mapTools.tools.brush')}>
        <SegmentedControl
          aria-label={t('mapTools.terrain.mode')}
          className="w-full *:flex-1"
          value={mode}
          options={(['add', 'subtract'] as const).map(value => ({
            value,
            label: t(`mapTools.terrain.${value}`),
          }))}
          onValueChange={terrainBrushMode =>
            document.setPreferences({ tooling: { terrainBrushMode } })
          }
        />
        <MapSlider
          label={t('mapTools.fields.brushRadius')}
          range={[4, 80, 1]}
          value={brushSize}
          onChange={setBrushSize}
        />
        <PercentSlider
          label={t('mapTools.terrain.roughness')}
          value={style.terrainRoughness}
          onChange={(terrainRoughness, gesture) => patchStyle({ terrainRoughness }, gesture)}
        />
        <LandFillChoice />
      </PanelSection>
      <CoastSection />
    </>
  )
}

function LandFillChoice() {
  const { t } = useTranslation()
  // Holds either a texture name or a colour that starts with '#'. As it is a single value,
  // choosing a colour drops the texture and the other way round.
  const [landFill, setLandFill] = useToolSetting('landFill')
  // While a colour is set, no texture button matches and none is pressed; while a texture is set,
  // the picker gets undefined. The test on '#' relies on texture names not starting with that
  // character. An alpha from the picker is cut off, so '#88aa5580' becomes '#88aa55'.
  return (
    <>
      <div className="grid grid-cols-3 gap-1">
        {LAND_TEXTURES.map(name => (
          <button
            key={name}
            type="button"
            aria-pressed={name === landFill}
            className="map-tile h-11 text-xs font-semibold"
            style={{ backgroundImage: `url("${landTextureUrls[name]}")` }}
            onClick={() => setLandFill(name)}
          >
            {t(`mapTools.terrain.textures.${name}`)}
          </button>
        ))}
      </div>
      <MapColorPickerRow
        label={t('mapTools.terrain.landColor')}
        value={landFill.startsWith('#') ? landFill : undefined}
        defaultColor={PLAIN_LAND_COLOR}
        onChange={color => setLandFill(color.slice(0, 7))}
      />
    </>
  )
}

function CoastSection() {
  const { t } = useTranslation()
  const { document } = useMapEditor()
  // The sea colour is stored with the canvas, outside the terrain style, so it needs an edit of
  // its own below and cannot go through patchStyle.
  const sea = useMapState(({ canvas }) => canvas.background)
  // Takes the coastline out of the style; the remaining style is used for display only and is not
  // written back.
  const [{ coastline, ...style }, patchStyle] = useTerrainStyle()
  // Since patchStyle merges one level deep, the full coastline has to be sent. Going from 3 rings
  // to 4 with only { ringCount: 4 } would lose the mode, colour, spacing and opacity.
  const patchCoast = (change: Partial<Coastline>, gesture?: string) =>
    patchStyle({ coastline: { ...coastline, ...change } }, gesture)
  return (
    <PanelSection title={t('mapTools.terrain.coast')}>
      <MapColorPickerRow
        label={t('mapTools.terrain.seaColor')}
        value={sea}
        defaultColor={BLANK.canvas.background}
        onChange={background =>
          document.edit(state => ({ ...state, canvas: { ...state.canvas, background } }))
        }
      />
      <MapColorPickerRow
        label={t('mapTools.fields.borderColor')}
        value={style.terrainBorderColor}
        defaultColor={BLANK.style.terrainBorderColor}
        onChange={terrainBorderColor => patchStyle({ terrainBorderColor })}
      />
      <MapSlider
        label={t('mapTools.fields.borderWidth')}
        range={[0, 12, 1]}
        value={style.terrainBorderWidth}
        onChange={(terrainBorderWidth, gesture) => patchStyle({ terrainBorderWidth }, gesture)}
      />
      <SelectRow
        label={t('mapTools.fields.style')}
        value={coastline.mode}
        options={['bands', 'lines']}
        nameOf={mode => t(`mapTools.terrain.${mode}`)}
        onChange={mode => patchCoast({ mode })}
      />
      <MapColorPickerRow
        label={t('mapTools.terrain.ringColor')}
        value={coastline.color}
        defaultColor={BLANK.style.coastline.color}
        onChange={color => patchCoast({ color })}
      />
      <MapSlider
        label={t('mapTools.terrain.rings')}
        range={[1, 6, 1]}
        suffix=""
        value={coastline.ringCount}
        onChange={(ringCount, gesture) => patchCoast({ ringCount }, gesture)}
      />
      <MapSlider
        label={t('mapTools.terrain.ringSpacing')}
        range={[1, 12, 1]}
        value={coastline.ringSpacing}
        onChange={(ringSpacing, gesture) => patchCoast({ ringSpacing }, gesture)}
      />
      <PercentSlider
        label={t('mapTools.terrain.ringOpacity')}
        value={coastline.ringOpacity}
        onChange={(ringOpacity, gesture) => patchCoast({ ringOpacity }, gesture)}
      />
    </PanelSection>
  )
}
