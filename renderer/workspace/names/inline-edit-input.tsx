import { useSaveOnLeave } from '@pages/foundation/saves/use-save-on-close'
import { type ComponentProps, useRef, useState } from 'react'

type InlineEditInputProps = Omit<ComponentProps<'input'>, 'value' | 'defaultValue' | 'onChange'> & {
  readonly value: string
  /** With false, the text was nothing to save: the field shows its value again. */
  readonly onSave: (text: string) => unknown
  /** Shows a long name in several lines. It still holds one line of text. */
  readonly wraps?: boolean
}

/** A name that is edited in its place and saved when the field is left. */
export function InlineEditInput({
  value,
  onSave,
  wraps = false,
  onFocus,
  onBlur,
  onKeyDown,
  ...props
}: InlineEditInputProps) {
  const [text, setText] = useState(value)
  const [knownValue, setKnownValue] = useState(value)
  const [isTyping, setIsTyping] = useState(false)
  // Whoever takes the field away as it is left, as Escape does, has it rendered no more.
  const isLeft = useRef(false)
  useSaveOnLeave(() => isTyping && !isLeft.current && text !== value && onSave(text))
  if (value !== knownValue) {
    setKnownValue(value)
    // What is being typed is never overwritten. An untouched name would undo the new one when it is left.
    if (!isTyping) setText(value)
  }
  const Field = (wraps ? 'textarea' : 'input') as 'input'
  return (
    <Field
      {...props}
      type={wraps ? undefined : 'text'}
      value={text}
      // pasted text may bring line breaks into a field that wraps
      onChange={event => {
        setIsTyping(true)
        setText(event.target.value.replaceAll(/\s*\n\s*/g, ' '))
      }}
      onFocus={event => {
        isLeft.current = false
        onFocus?.(event)
      }}
      onBlur={event => {
        setIsTyping(false)
        isLeft.current = true
        if (onSave(event.target.value) === false) setText(value)
        onBlur?.(event)
      }}
      onKeyDown={event => {
        onKeyDown?.(event)
        // an Enter that ends a composed word goes on in the field
        if (event.nativeEvent.isComposing || event.defaultPrevented) return
        if (event.key === 'Enter') leaveName(event.currentTarget)
      }}
    />
  )
}

/** The keyboard goes on from what the name belongs to; left alone, the focus would fall back to the window. */
export function leaveName(field: HTMLElement): void {
  const around = field.parentElement?.closest<HTMLElement>('[tabindex]')
  if (around) around.focus({ preventScroll: true })
  else field.blur()
}
