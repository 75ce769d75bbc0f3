import type { ReactNode } from 'react'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from './select'

type SelectProps<Value extends string> = {
  readonly label: string
  readonly options: readonly Value[]
  readonly nameOf: (option: Value) => ReactNode
  readonly value: Value
  readonly onChange: (value: Value) => void
  readonly className?: string
}

/** A small select over a fixed list of values. */
export const OptionSelect = <Value extends string>({
  label,
  options,
  nameOf,
  value,
  onChange,
  className = 'w-32',
}: SelectProps<Value>) => (
  <Select value={value} onValueChange={chosen => chosen && onChange(chosen)}>
    <SelectTrigger size="sm" aria-label={label} className={className}>
      <SelectValue>{nameOf}</SelectValue>
    </SelectTrigger>
    <SelectContent>
      {options.map(option => (
        <SelectItem key={option} value={option}>
          {nameOf(option)}
        </SelectItem>
      ))}
    </SelectContent>
  </Select>
)
