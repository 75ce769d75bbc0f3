import type { ComboboxOption, OptionValue } from '@pages/foundation/kit/fields/combobox-options'
import { NumberInput } from '@pages/foundation/kit/fields/number-input'
import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import {
  IconMultiCombobox,
  SelectionCombobox,
} from '@pages/foundation/kit/fields/selection-combobox'
import { Slider } from '@pages/foundation/kit/fields/slider'
import { useState } from 'react'
import { Specimen } from '../specimen'

const people: ComboboxOption[] = [
  { value: 1, label: 'Oda Merrin', icon: 'CircleUserRound', color: 'var(--colour-1)' },
  { value: 2, label: 'Tobias Pell' },
  { value: 3, label: 'Hesper Quillon', color: 'var(--colour-2)' },
  { value: 4, label: 'The Harbour Master', icon: 'Anchor' },
  { value: 5, label: 'Nobody' },
]

export function Values() {
  const [chosen, setChosen] = useState<OptionValue[]>([1, 2])
  const [one, setOne] = useState<OptionValue | null>(3)
  const [opacity, setOpacity] = useState(0.6)
  return (
    <>
      <Specimen name="Comboboxes">
        <IconMultiCombobox
          options={people}
          values={chosen}
          onChange={setChosen}
          exclusiveValues={[5]}
          onCreate={() => {}}
          placeholder="Add people…"
        />
        <SelectionCombobox
          options={people}
          value={one}
          onChange={setOne}
          clearable
          aria-label="Point of view"
        />
        <SelectionCombobox options={people} disabled placeholder="Nobody to choose from" />
      </Specimen>
      <Specimen name="Numbers">
        <div className="flex gap-2">
          <NumberInput defaultValue={1500} min={0} step={50} format aria-label="Daily goal" />
          <NumberInput defaultValue={18} suffix="px" disabled aria-label="Font size" />
        </div>
        <RangeInput
          label="Opacity"
          value={opacity}
          min={0}
          max={1}
          step={0.01}
          valueToInput={value => Math.round(value * 100)}
          inputToValue={input => input / 100}
          inputStep={1}
          suffix="%"
          onValueChange={setOpacity}
        />
        <Slider defaultValue={30} label="Zoom" getAriaLabel={() => 'Zoom'} />
        <Slider defaultValue={[20, 70]} getAriaLabel={at => (at === 0 ? 'From' : 'To')} />
        <Slider defaultValue={30} disabled label="Blur" getAriaLabel={() => 'Blur'} />
      </Specimen>
    </>
  )
}
