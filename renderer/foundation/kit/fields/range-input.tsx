import { type KeyboardEvent, type ReactNode, useState } from 'react'
import { useSaveOnLeave } from '../../saves/use-save-on-close'
import { mergeClassNames } from '../class-names'
import { formatStepNumber, snapToStep } from './number-steps'
import { Slider } from './slider'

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

/** A slider for the hand and a number field for the exact value. */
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
  const [draft, setDraft] = useState<string | null>(null)
  const inputMin = valueToInput(min)
  const inputMax = valueToInput(max)

  const commitDraft = () => {
    if (draft === null) return
    setDraft(null)
    if (draft.trim() === '' || !Number.isFinite(Number(draft))) return
    const input = snapToStep(Number(draft), inputMin, inputMax, inputStep)
    const next = snapToStep(inputToValue(input), min, max, step)
    onValueChange?.(next)
    onValueCommit?.(next)
  }
  useSaveOnLeave(commitDraft)
  const onKeyDown = ({ key }: KeyboardEvent) => {
    if (key === 'Enter') commitDraft()
    if (key === 'Escape') setDraft(null)
  }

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
      <span className="range-field">
        <input
          type="number"
          aria-label={ariaLabel}
          min={inputMin}
          max={inputMax}
          step={inputStep}
          disabled={disabled}
          value={draft ?? formatStepNumber(valueToInput(value))}
          onChange={event => setDraft(event.target.value)}
          onBlur={commitDraft}
          onKeyDown={onKeyDown}
          className="field-control number-field text-end tabular-nums"
        />
        {suffix}
      </span>
    </div>
  )
}
