import type { KeyboardEvent } from 'react'
import { Input } from '../input'

interface PickerSearchInputProps {
  value: string
  placeholder: string
  autoFocus?: boolean
  onChange: (text: string) => void
}

/** Typing would move through the menu around a picker; only Escape is meant for it. */
const keepKeys = (event: KeyboardEvent) => {
  if (event.key !== 'Escape') event.stopPropagation()
}

export const PickerSearchInput = ({
  value,
  placeholder,
  autoFocus = false,
  onChange,
}: PickerSearchInputProps) => (
  <Input
    data-quiet
    value={value}
    placeholder={placeholder}
    aria-label={placeholder}
    autoFocus={autoFocus}
    onChange={event => onChange(event.target.value)}
    onKeyDown={keepKeys}
  />
)
