/*
 * Offers road settings in two situations: for the next road to be drawn and for a path already on
 * the map. Both panels show the same style fields, which hold nothing themselves and only report
 * partial changes. For the next road the change is merged into a tool setting; for a selected path
 * it becomes a document edit on that path's id. The width is handled apart from the style, since
 * the first panel works with the brush size and the second with the width stored in the path.
 */
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { roadWidthOf } from '../canvas/gestures/placing'
import { useMapEditor, useToolSetting } from '../editing/map-editor'
import { ROAD_DEFAULTS } from '../state/defaults'
import { patchElements } from '../state/layer-edits'
import type { MapPath, RoadStyle } from '../state/map-state'
import { MapColorPickerRow, MapSlider } from './fields'
import { DeleteSelectionButton, Hint, PanelSection } from './panel-parts'

/** The style of the next road. */
export function RoadPanel() {
  const { t } = useTranslation()
  // setStyle replaces the whole style, which is why the panel spreads the current one under the
  // patch. The gesture that the fields report is dropped there, since a tool setting does not go
  // through document.edit.
  const [style, setStyle] = useToolSetting('roadStyle')
  // The terrain brush reads and writes this same setting, so moving one slider also moves the
  // other. roadWidthOf turns it into the width that the sample draws.
  const [brushSize, setBrushSize] = useToolSetting('brushSize')
  return (
    <PanelSection title={t('mapTools.road.road')}>
      <RoadSample style={style} width={roadWidthOf(brushSize)} />
      <RoadStyleFields style={style} onChange={patch => setStyle({ ...style, ...patch })} />
      <MapSlider
        label={t('mapTools.road.strokeWidth')}
        ariaLabel={t('mapTools.road.strokeWidthName')}
        range={[4, 80, 1]}
        value={brushSize}
        onChange={setBrushSize}
      />
      <Hint>{t('mapTools.hints.road')}</Hint>
    </PanelSection>
  )
}

export function SelectedPathPanel({ path }: { readonly path: MapPath }) {
  const { t } = useTranslation()
  const { document } = useMapEditor()
  // patchElements takes a list of ids, here with a single entry. The signature matches what the
  // style fields call, so patch can be handed to them as it is and the gesture is kept.
  const patch = (change: Partial<MapPath>, gesture?: string) =>
    document.edit(patchElements('paths', [path.id], change), gesture)
  // The path itself serves as the style, because it carries the style fields directly and not in a
  // nested object. Its width runs from 0.35 to 8, a different scale from the 4 to 80 of the brush
  // size.
  return (
    <PanelSection title={t('mapTools.road.road')} actions={<DeleteSelectionButton />}>
      <RoadStyleFields style={path} onChange={patch} />
      <MapSlider
        label={t('mapTools.fields.width')}
        range={[0.35, 8, 0.05]}
        value={path.width}
        onChange={(width, gesture) => patch({ width }, gesture)}
      />
      <Hint>{t('mapTools.hints.nodes')}</Hint>
    </PanelSection>
  )
}

function RoadSample({ style, width }: { readonly style: RoadStyle; readonly width: number }) {
  // The dash length grows with the width while the gap is taken as set: width 4 and gap 10 give
  // "14 10". The round caps add half the width at both ends of a dash, so of that gap 6 remains
  // visible, and a gap no larger than the width closes up. Undefined leaves the attribute off,
  // which draws a solid line.
  const dashes = style.lineStyle === 'dashed' ? `${3.5 * width} ${style.dashGap}` : undefined
  // Shared by the border and the road, so that their curves and dashes lie exactly on top of each
  // other.
  const line = { d: 'M16 26C80 0 180 44 264 16', strokeDasharray: dashes }
  // SVG paints in document order, so the wider border has to come first and the road then covers
  // its middle. With width 4 and border 1, a line of 6 lies under one of 4 and shows 1 on either
  // side. At border 0 the lower line would be completely hidden, so it is left out.
  return (
    <svg aria-hidden="true" viewBox="0 0 280 40" className="map-tile h-11 w-full">
      <g fill="none" strokeLinecap="round">
        {style.borderWidth > 0 && (
          <path
            {...line}
            stroke={style.borderColorHex}
            strokeWidth={width + 2 * style.borderWidth}
          />
        )}
        <path {...line} stroke={style.colorHex} strokeWidth={width} />
      </g>
    </svg>
  )
}

type FieldsProps = {
  readonly style: RoadStyle
  /**
   * Receives only the changed fields; merging them into the full style is up to the caller.
   */
  readonly onChange: (patch: Partial<RoadStyle>, gesture?: string) => void
}

function RoadStyleFields({ style, onChange }: FieldsProps) {
  const { t } = useTranslation()
  // The value doubles as a CSS border style, which works because 'dashed' and 'solid' are valid
  // names there. The option shows a drawn line and no words, so the role and aria-label are what
  // give it a name for screen readers.
  const lineOption = (value: RoadStyle['lineStyle']) => ({
    value,
    label: (
      <span
        role="img"
        aria-label={t(`mapTools.road.${value}`)}
        className="w-10 border-t-3"
        style={{ borderTopStyle: value, borderColor: style.colorHex }}
      />
    ),
  })
  // The gap slider appears only for dashed lines. Switching to solid sends lineStyle alone, so
  // dashGap keeps its value and is back when the line is dashed again.
  return (
    <>
      <MapColorPickerRow
        label={t('mapTools.road.color')}
        value={style.colorHex}
        defaultColor={ROAD_DEFAULTS.colorHex}
        onChange={colorHex => onChange({ colorHex })}
      />
      <MapColorPickerRow
        label={t('mapTools.fields.borderColor')}
        ariaLabel={t('mapTools.road.borderColor')}
        value={style.borderColorHex}
        defaultColor={ROAD_DEFAULTS.borderColorHex}
        onChange={borderColorHex => onChange({ borderColorHex })}
      />
      <MapSlider
        label={t('mapTools.fields.borderWidth')}
        ariaLabel={t('mapTools.road.borderWidth')}
        range={[0, 4, 0.1]}
        value={style.borderWidth}
        onChange={(borderWidth, gesture) => onChange({ borderWidth }, gesture)}
      />
      <div className="flex items-center justify-between">
        <span className="text-muted-foreground">{t('mapTools.road.line')}</span>
        <SegmentedControl
          aria-label={t('mapTools.road.line')}
          value={style.lineStyle}
          options={[lineOption('dashed'), lineOption('solid')]}
          onValueChange={lineStyle => onChange({ lineStyle })}
        />
      </div>
      {style.lineStyle === 'dashed' && (
        <MapSlider
          label={t('mapTools.road.dashGap')}
          ariaLabel={t('mapTools.road.dashGapName')}
          range={[2, 40, 1]}
          value={style.dashGap}
          onChange={(dashGap, gesture) => onChange({ dashGap }, gesture)}
        />
      )}
    </>
  )
}
