/*
 * Keeps only whether the popover is open; the chosen icon belongs to the caller, who passes
 * `value` and receives changes through `onChange`. Picking an icon and resetting it both go
 * through `choose`, which reports the name and then closes the popover. Reset is offered only
 * while there is an icon to remove.
 */
import ShapesIcon from '@hugeicons/core-free-icons/ShapesIcon'
import { useState } from 'react'
import { Button } from '../kit/button'
import { withPressBeside } from '../kit/menus/press-beside-menu'
import { Popover, PopoverContent, PopoverTrigger } from '../kit/popups/popover'
import { Icon } from './icon'
import { IconPicker } from './icon-picker'
import { LineIcon } from './line-icon'

type Props = {
  /** An icon's name, or the empty text for none. */
  readonly value: string
  /**
   * Receives the empty text when the icon is reset.
   */
  readonly onChange: (name: string) => void
  readonly label: string
  readonly 'data-tutorial'?: string
}

/** A button that shows an icon and opens the picker for it. */
export function IconPickerPopover({ value, onChange, label, ...marks }: Props) {
  const [isOpen, setIsOpen] = useState(false)
  const choose = (name: string) => {
    onChange(name)
    setIsOpen(false)
  }
  return (
    <Popover modal open={isOpen} onOpenChange={withPressBeside(setIsOpen)}>
      <PopoverTrigger {...marks} render={<Button variant="outline" size="icon" tooltip={label} />}>
        {value ? <Icon name={value} size={16} strokeWidth={1.5} /> : <LineIcon icon={ShapesIcon} />}
      </PopoverTrigger>
      <PopoverContent className="w-auto p-0" aria-label={label}>
        <IconPicker
          autoFocusSearch
          selectedIcon={value}
          onIconSelect={choose}
          onIconReset={value ? () => choose('') : undefined}
        />
      </PopoverContent>
    </Popover>
  )
}
