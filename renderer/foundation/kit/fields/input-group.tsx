import { Input } from '@base-ui/react/input'
import type { MouseEvent } from 'react'
import { Button, type ButtonProps } from '../button'
import { mergeClassNames } from '../class-names'
import { Glyph } from '../glyph'
import { type PartProps, part } from '../part'

/** A control with its icons and buttons, framed as one field. */
export const InputGroup = ({ className, ...props }: PartProps<'fieldset'>) => (
  <fieldset
    data-slot="input-group"
    className={mergeClassNames('field input-group', className)}
    {...props}
  />
)

interface AddonProps extends PartProps<'fieldset'> {
  align?: 'inline-start' | 'inline-end' | 'block-start' | 'block-end'
}

function focusGroupInput({ target, currentTarget }: MouseEvent<HTMLElement>) {
  if (target instanceof Element && target.closest('button')) return
  currentTarget.parentElement?.querySelector('input')?.focus()
}

export const InputGroupAddon = ({ align = 'inline-start', className, ...props }: AddonProps) => (
  // biome-ignore lint/a11y/useKeyWithClickEvents: the keyboard reaches the input itself
  <fieldset
    data-slot="input-group-addon"
    data-align={align}
    className={mergeClassNames('input-group-addon', className)}
    onClick={focusGroupInput}
    {...props}
  />
)

const buttonSizes = {
  xs: 'h-6 gap-1 px-2',
  sm: '',
  'icon-xs': 'size-6',
  'icon-sm': 'size-8',
}

interface GroupButtonProps extends ButtonProps {
  size?: keyof typeof buttonSizes
}

export const InputGroupButton = ({ size = 'xs', className, ...props }: GroupButtonProps) => (
  <Button
    variant="ghost"
    size={size}
    data-size={size}
    className={mergeClassNames(buttonSizes[size], className)}
    {...props}
  />
)

type ClearProps = { readonly label: string; readonly onClear: () => void }

/** Shown while the field holds text. It vanishes with the text, so the field takes the focus. */
export const InputGroupClear = ({ label, onClear }: ClearProps) => (
  <InputGroupButton
    size="icon-xs"
    aria-label={label}
    onClick={({ currentTarget }) => {
      onClear()
      currentTarget.closest('.input-group')?.querySelector('input')?.focus()
    }}
  >
    <Glyph name="cross" size={12} />
  </InputGroupButton>
)

export const InputGroupInput = part(Input, 'input-group-control', 'field-control')
