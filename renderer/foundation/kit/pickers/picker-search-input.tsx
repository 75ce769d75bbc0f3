import { type KeyboardEvent, useRef } from 'react'
import { Input } from '../fields/input'
import { useMenuTyping } from './use-menu-typing'

interface PickerSearchInputProps {
  value: string
  placeholder: string
  autoFocus?: boolean
  onChange: (text: string) => void
}

/** Keeps keys from the menu around the picker, except Escape. */
const keepKeys = (event: KeyboardEvent) => {
  if (event.key !== 'Escape') event.stopPropagation()
}

export function PickerSearchInput({
  value,
  placeholder,
  autoFocus = false,
  onChange,
}: PickerSearchInputProps) {
  const field = useRef<HTMLInputElement>(null)
  useMenuTyping(field)
  return (
    <Input
      ref={field}
      data-quiet
      className="shrink-0"
      value={value}
      placeholder={placeholder}
      aria-label={placeholder}
      autoFocus={autoFocus}
      onChange={event => onChange(event.target.value)}
      onKeyDown={keepKeys}
    />
  )
}
