import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { readName, useStoredField } from '@pages/foundation/kit/fields/use-stored-field'
import type { ComponentProps } from 'react'

type InlineEditInputProps = Omit<
  ComponentProps<'input'>,
  'value' | 'defaultValue' | 'onChange' | 'onBlur' | 'onKeyDown'
> & {
  readonly value: string
  /** Gets a new name. False says that it could not be stored, and that the writer knows. */
  readonly onSave: (name: string) => unknown
  /** Shows a long name in several lines. */
  readonly wraps?: boolean
}

/** A name that is edited in its place. */
export function InlineEditInput({
  value,
  onSave,
  wraps = false,
  className,
  ...props
}: InlineEditInputProps) {
  const field = useStoredField({ value, read: readName, store: onSave, leave: leaveName })
  const Field = (wraps ? 'textarea' : 'input') as 'input'
  return (
    <Field
      {...props}
      {...field}
      type={wraps ? undefined : 'text'}
      className={mergeClassNames('aria-invalid:text-destructive', className)}
    />
  )
}

/** The keyboard goes on from what the name belongs to; left alone, the focus would fall back to the window. */
export function leaveName(field: HTMLElement): void {
  const around = field.parentElement?.closest<HTMLElement>('[tabindex]')
  if (around) around.focus({ preventScroll: true })
  else field.blur()
}
