/*
 * Shows the settings of one map region and turns what the user picks into edits of that region.
 * The main component holds the header actions, the concept field and the node switch, then passes
 * the same region to the fill, outline and label sections. Those sections share one hook, which
 * binds the region's id to a patch function, so a changed field travels from the control through
 * that function into the document. The node switch is the exception: it writes to the tool state,
 * not to the document. No value is kept locally, so the controls show what the region prop holds.
 */
import RefreshIcon from '@hugeicons/core-free-icons/RefreshIcon'
import { SwitchRow } from '@pages/foundation/kit/fields/switch-row'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMapEditor, useToolState } from '../editing/map-editor'
import { assignRegionConcept, patchRegion, refreshRegionImage } from '../editing/region-edits'
import { selectTool } from '../editing/tool-state'
import { REGION_DEFAULTS } from '../state/defaults'
import {
  FILL_PATTERNS,
  FILL_VISIBILITIES,
  LABEL_DISPLAYS,
  type MapRegion,
  OUTLINE_STYLES,
} from '../state/map-state'
import { FontRow, MapColorPickerRow, MapSlider, PercentSlider, SelectRow } from './fields'
import { DeleteSelectionButton, Hint, IconButton, OrderButtons, PanelSection } from './panel-parts'
import { RegionConceptField } from './region-concept-field'

type Props = { readonly region: MapRegion }
/**
 * Covers the values that nameOf can turn into a text. The label section passes nameOf for
 * labelDisplay too, which is not listed here, so a display value outside these three sets has to
 * be added to this type as well.
 */
type Option = MapRegion['fillPattern' | 'fillVisibility' | 'strokeLineStyle']

export function RegionPanel({ region }: Props) {
  const { t } = useTranslation()
  const editor = useMapEditor()
  const { tools } = editor
  const isEditingNodes = useToolState('regionNodeEditing')
  // The node switch starts from selectTool for 'stampSelect' whether it is turned on or off. The
  // order in the object matters: regionNodeEditing comes last, so the value of the switch wins
  // over whatever selectTool returned for it. tools.get() is called at the moment of the click, so
  // the change builds on the current tool state and not on the one from the last render.
  return (
    <>
      <PanelSection
        title={t('mapEditor.labels.region')}
        actions={
          <>
            <OrderButtons layer="regions" id={region.id} />
            <IconButton
              icon={RefreshIcon}
              tooltip={t('mapTools.region.refreshImage')}
              onClick={() => refreshRegionImage(editor, region)}
            />
            <DeleteSelectionButton />
          </>
        }
      >
        <RegionConceptField
          surface="secondary-sidebar"
          conceptId={region.conceptId}
          onChange={concept => assignRegionConcept(editor, region.id, concept)}
        />
        <SwitchRow
          label={t('mapTools.region.editNodes')}
          checked={isEditingNodes}
          onChange={regionNodeEditing =>
            tools.set({ ...selectTool(tools.get(), 'stampSelect'), regionNodeEditing })
          }
        />
        {isEditingNodes && <Hint>{t('mapTools.hints.nodes')}</Hint>}
      </PanelSection>
      <FillSection region={region} />
      <OutlineSection region={region} />
      <LabelSection region={region} />
    </>
  )
}

/**
 * Takes only the id out of the region. A patch therefore carries just the fields that changed, and
 * patchRegion finds the region by its id.
 */
function useRegionFields({ id }: MapRegion) {
  const { t } = useTranslation()
  const { document } = useMapEditor()
  return {
    t,
    // The text key is built from the stored value, so a new pattern, visibility, line style or
    // label display needs a text under mapTools.region.options. Equal values in two lists share
    // one text.
    nameOf: (option: Option) => t(`mapTools.region.options.${option}`),
    // Sliders pass a gesture along with the value, and it goes on to document.edit unchanged.
    // Colour pickers and selects leave it undefined.
    patch: (change: Partial<MapRegion>, gesture?: string) =>
      document.edit(patchRegion(id, change), gesture),
  }
}

function FillSection({ region }: Props) {
  const { t, nameOf, patch } = useRegionFields(region)
  // The picked colour is cut to "#" and six digits, so '#3366cc80' is stored as '#3366cc'. The
  // opacity falls back to the default only when it is null or undefined; a stored 0 stays 0. That
  // fallback is for display and reaches the region only once the slider is moved.
  return (
    <PanelSection title={t('mapTools.region.fill')}>
      <MapColorPickerRow
        label={t('common.shared.color')}
        value={region.colorHex}
        defaultColor={REGION_DEFAULTS.colorHex}
        showOpacity={false}
        // Without an alpha: the opacity has a field of its own.
        onChange={colorHex => patch({ colorHex: colorHex.slice(0, 7) })}
      />
      <PercentSlider
        label={t('mapTools.fields.opacity')}
        value={region.opacity ?? REGION_DEFAULTS.opacity}
        onChange={(opacity, gesture) => patch({ opacity }, gesture)}
      />
      <SelectRow
        label={t('mapTools.region.pattern')}
        value={region.fillPattern}
        options={FILL_PATTERNS}
        nameOf={nameOf}
        onChange={fillPattern => patch({ fillPattern })}
      />
      <SelectRow
        label={t('mapTools.region.shown')}
        value={region.fillVisibility}
        options={FILL_VISIBILITIES}
        nameOf={nameOf}
        onChange={fillVisibility => patch({ fillVisibility })}
      />
    </PanelSection>
  )
}

function OutlineSection({ region }: Props) {
  const { t, nameOf, patch } = useRegionFields(region)
  // The default stroke colour is the region's own fill colour, not a constant, so it moves along
  // when the fill changes. The range reads as minimum, maximum and step: the slider stops at 0.25
  // and cannot bring the outline down to zero.
  return (
    <PanelSection title={t('mapTools.region.outline')}>
      <MapColorPickerRow
        label={t('common.shared.color')}
        value={region.strokeColorHex}
        defaultColor={region.colorHex}
        onChange={strokeColorHex => patch({ strokeColorHex })}
      />
      <MapSlider
        label={t('mapTools.fields.width')}
        range={[0.25, 8, 0.05]}
        value={region.strokeWidth}
        onChange={(strokeWidth, gesture) => patch({ strokeWidth }, gesture)}
      />
      <SelectRow
        label={t('mapTools.fields.style')}
        value={region.strokeLineStyle}
        options={OUTLINE_STYLES}
        nameOf={nameOf}
        onChange={strokeLineStyle => patch({ strokeLineStyle })}
      />
    </PanelSection>
  )
}

function LabelSection({ region }: Props) {
  const { t, nameOf, patch } = useRegionFields(region)
  // These fields carry the label prefix because the region has a second set for its outline.
  // Writing strokeColorHex in place of labelStrokeColorHex would recolour the border and leave the
  // ring around the text as it was.
  return (
    <PanelSection title={t('mapTools.region.label')}>
      <SelectRow
        label={t('mapTools.region.shown')}
        value={region.labelDisplay}
        options={LABEL_DISPLAYS}
        nameOf={nameOf}
        onChange={labelDisplay => patch({ labelDisplay })}
      />
      <FontRow
        value={region.labelFontFamily}
        onChange={labelFontFamily => patch({ labelFontFamily })}
      />
      <MapSlider
        label={t('common.shared.size')}
        range={[8, 96, 1]}
        value={region.labelFontSize}
        onChange={(labelFontSize, gesture) => patch({ labelFontSize }, gesture)}
      />
      <MapColorPickerRow
        label={t('common.shared.textColor')}
        value={region.labelColorHex}
        defaultColor={REGION_DEFAULTS.labelColorHex}
        onChange={labelColorHex => patch({ labelColorHex })}
      />
      <MapColorPickerRow
        label={t('mapTools.text.ringColor')}
        value={region.labelStrokeColorHex}
        defaultColor={REGION_DEFAULTS.labelStrokeColorHex}
        onChange={labelStrokeColorHex => patch({ labelStrokeColorHex })}
      />
    </PanelSection>
  )
}
