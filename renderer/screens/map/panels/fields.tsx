import { useFontCatalogue } from '@pages/foundation/fonts/use-font-catalogue'
import { ColorPicker } from '@pages/foundation/kit/color/color-picker'
import { ColorSwatch } from '@pages/foundation/kit/color/color-swatch'
import { OptionSelect } from '@pages/foundation/kit/fields/option-select'
import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'
import { bundledFamily, loadMapFont } from '../drawing/fonts'
import { useMapEditor } from '../editing/map-editor'
import { readColor } from '../state/read-values'

type Field<Value> = {
  readonly label: string
  readonly ariaLabel?: string
  readonly value: Value
  readonly onChange: (value: Value) => void
}

type SliderProps = Omit<Field<number>, 'onChange'> & {
  readonly range: readonly [min: number, max: number, step: number]
  readonly suffix?: string
  /** Pass `gesture` on to `MapDocument.edit`: a whole drag is then one undo step. */
  readonly onChange: (value: number, gesture: string) => void
}

export function MapSlider({
  range: [min, max, step],
  suffix = 'px',
  onChange,
  ...field
}: SliderProps) {
  const { document } = useMapEditor()
  return (
    <RangeInput
      {...field}
      {...{ min, max, step, suffix }}
      onValueChange={value => onChange(value, field.ariaLabel ?? field.label)}
      onValueCommit={document.endGesture}
    />
  )
}

type ScaledSliderProps = Omit<SliderProps, 'range' | 'suffix'>

/** A fraction, shown as a percentage. */
export const PercentSlider = ({ value, onChange, ...field }: ScaledSliderProps) => (
  <MapSlider
    {...field}
    range={[0, 100, 1]}
    suffix="%"
    value={Math.round(value * 100)}
    onChange={(percent, gesture) => onChange(percent / 100, gesture)}
  />
)

/** Radians, shown as degrees. */
export const AngleSlider = ({ value, onChange, ...field }: ScaledSliderProps) => (
  <MapSlider
    {...field}
    range={[-180, 180, 1]}
    suffix="°"
    value={Math.round((value * 180) / Math.PI)}
    onChange={(degrees, gesture) => onChange((degrees * Math.PI) / 180, gesture)}
  />
)

type ColorRowProps = Omit<Field<string>, 'value'> & {
  readonly value: string | undefined
  /** What clearing the colour sets. */
  readonly defaultColor: string
  readonly showOpacity?: boolean
}

export function MapColorPickerRow({
  label,
  ariaLabel,
  value,
  defaultColor,
  showOpacity,
  onChange,
}: ColorRowProps) {
  return (
    <ColorPicker
      value={value}
      defaultColor={defaultColor}
      showOpacity={showOpacity}
      align="end"
      onChange={color => onChange(readColor(color) ?? defaultColor)}
    >
      <button type="button" aria-label={ariaLabel ?? label} className="map-row -mx-1 box-content">
        <span className="flex-1 truncate text-muted-foreground">{label}</span>
        <ColorSwatch color={value} className="size-5" />
      </button>
    </ColorPicker>
  )
}

type SelectRowProps<Value> = Field<Value> & {
  readonly options: readonly Value[]
  readonly nameOf: (option: Value) => ReactNode
}

export function SelectRow<Value extends string>(props: SelectRowProps<Value>) {
  const { label, ariaLabel = label, value, options, nameOf, onChange } = props
  return (
    <div className="flex items-center justify-between gap-2">
      <span className="text-muted-foreground">{label}</span>
      <OptionSelect
        label={ariaLabel}
        options={options}
        nameOf={nameOf}
        value={value}
        onChange={onChange}
        className="w-44"
      />
    </div>
  )
}

export function FontRow({ value, onChange }: Omit<Field<string>, 'label'>) {
  const { t } = useTranslation()
  const fonts = useFontCatalogue()
  return (
    <SelectRow
      label={t('mapTools.fields.font')}
      value={bundledFamily(value)}
      options={fonts.map(({ name }) => name)}
      nameOf={name => <span style={{ fontFamily: JSON.stringify(name) }}>{name}</span>}
      // Loaded first, since the text is measured in it.
      onChange={name => loadMapFont(name).then(onChange)}
    />
  )
}
