import { conceptsById, useConcepts } from '@pages/foundation/data/concepts/concepts'
import { useCurrentNames } from '@pages/foundation/data/mentions/current-names'
import { useNote } from '@pages/foundation/data/notes/notes'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { MapPin } from '@shared/maps/map-pin'
import { noteLabel } from '../drawing/draw-pins'
import { NO_NAMES, useMapEditor, useMapState } from '../editing/map-editor'
import { MapColorPickerRow, MapSlider, SelectRow } from '../panels/fields'
import { DeleteSelectionButton, Hint, PanelSection } from '../panels/panel-parts'
import { type MapPinStyle, PIN_STYLES } from '../state/map-state'
import { defaultPinLook, pinLookOf, setPinDisplayOverride } from '../state/pin-styles'

/** How all pins of the selected pin's concept or note look on this map. */
export function PinStylePanel({ pin }: { readonly pin: MapPin }) {
  const { t } = useTranslation()
  const { document } = useMapEditor()
  const concepts = conceptsById(useConcepts(document.projectId).data)
  const isConcept = pin.pin_type === 'concept'
  const row = isConcept ? concepts.get(pin.ref_id) : undefined
  const { data: note } = useNote(pin.ref_id, { enabled: !isConcept })
  const { data: names = NO_NAMES } = useCurrentNames(document.projectId)
  const conceptName = isConcept && names.concept[pin.ref_id]
  const name = conceptName || (note && noteLabel(note, names)) || pin.label
  const display = useMapState(state => state.display)
  const look = pinLookOf({ display }, pin, row?.concept_types?.color)
  const defaults = defaultPinLook(pin, row?.concept_types?.color)
  const subtitle = t(isConcept ? 'mapTools.pin.conceptMarker' : 'mapEditor.notePin.marker')

  const patch = (change: MapPinStyle, gesture?: string) =>
    document.edit(state => setPinDisplayOverride(state, pin, change), gesture)
  const colorRow = (field: 'colorHex' | 'textColorHex' | 'borderColorHex', label: string) => (
    <MapColorPickerRow
      label={label}
      ariaLabel={t('mapTools.fields.choose', { label: label.toLowerCase() })}
      value={look[field]}
      defaultColor={defaults[field]}
      onChange={color => patch({ [field]: color })}
    />
  )

  return (
    <PanelSection
      title={name || t(`common.${pin.pin_type}`)}
      actions={
        <DeleteSelectionButton
          label={t('common.shared.deleteCount', { name: subtitle.toLowerCase() })}
        />
      }
    >
      <div className="-mt-2">
        <Hint>{subtitle}</Hint>
      </div>
      <SelectRow
        label={t('mapTools.fields.style')}
        value={look.style}
        options={PIN_STYLES}
        nameOf={style => t(`mapTools.pin.styles.${style}`)}
        onChange={style => patch({ style })}
      />
      {colorRow('colorHex', t('mapTools.pin.marker'))}
      {colorRow('textColorHex', t('mapTools.tools.text'))}
      {colorRow('borderColorHex', t('mapTools.pin.border'))}
      <MapSlider
        label={t('mapTools.fields.borderWidth')}
        ariaLabel={t('mapTools.pin.borderWidth')}
        range={[0, 8, 0.25]}
        value={look.borderWidth}
        onChange={(borderWidth, gesture) => patch({ borderWidth }, gesture)}
      />
      <MapSlider
        label={t('mapTools.pin.radius')}
        ariaLabel={t('mapTools.pin.radiusName')}
        range={[0, 24, 1]}
        value={look.borderRadius}
        onChange={(borderRadius, gesture) => patch({ borderRadius }, gesture)}
      />
    </PanelSection>
  )
}
