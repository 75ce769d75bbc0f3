import type { ReactNode } from 'react'
import { mergeClassNames } from '../class-names'
import { formatStepNumber, snapToStep } from './number-steps'
import { Slider } from './slider'
import { useStoredField } from './use-stored-field'

interface RangeInputProps {
  label?: ReactNode
  value: number
  min: number
  max: number
  step: number
  suffix?: string
  /** The field may show another scale than the slider: 0.4 as 40 %. */
  valueToInput?: (value: number) => number
  inputToValue?: (input: number) => number
  inputStep?: number
  onValueChange?: (value: number) => void
  onValueCommit?: (value: number) => void
  ariaLabel?: string
  disabled?: boolean
  className?: string
}

const same = (value: number) => value

/** A slider, with a number field for the exact value. */
export function RangeInput({
  label,
  value,
  min,
  max,
  step,
  suffix,
  valueToInput = same,
  inputToValue = same,
  inputStep = step,
  onValueChange,
  onValueCommit,
  ariaLabel = typeof label === 'string' ? label : undefined,
  disabled,
  className,
}: RangeInputProps) {
  const inputMin = valueToInput(min)
  const inputMax = valueToInput(max)

  const readValue = (text: string) => {
    if (text.trim() === '' || !Number.isFinite(Number(text))) return undefined
    const input = snapToStep(Number(text), inputMin, inputMax, inputStep)
    return snapToStep(inputToValue(input), min, max, step)
  }
  const field = useStoredField({
    value,
    read: readValue,
    write: next => formatStepNumber(valueToInput(next)),
    store: next => {
      onValueChange?.(next)
      onValueCommit?.(next)
    },
  })

  return (
    <div className={mergeClassNames('flex items-center gap-1', className)}>
      <Slider
        {...{ min, max, step, value, disabled }}
        label={label && <span>{label}</span>}
        getAriaLabel={() => ariaLabel ?? ''}
        getAriaValueText={() => `${formatStepNumber(valueToInput(value))}${suffix ?? ''}`}
        onValueChange={next => onValueChange?.(Number(next))}
        largeStep={step * 10}
        onValueCommitted={next => onValueCommit?.(Number(next))}
        className="flex-1"
      />
      {/* a press on its sign or edge is meant for the number */}
      <label className="range-field">
        <input
          {...field}
          type="number"
          aria-label={ariaLabel}
          min={inputMin}
          max={inputMax}
          step={inputStep}
          disabled={disabled}
          className="field-control number-field text-end tabular-nums"
        />
        {suffix}
      </label>
    </div>
  )
}
