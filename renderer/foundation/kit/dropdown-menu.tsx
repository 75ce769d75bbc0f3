import { Menu } from '@base-ui/react/menu'
import { cva, type VariantProps } from 'class-variance-authority'
import { mergeClassNames } from './class-names'
import { Glyph } from './glyph'
import { type PartProps, type Placement, part } from './part'
import { SwitchMark } from './switch'

const density = cva('popup menu', {
  variants: { inset: { compact: 'p-0.75', regular: 'p-1', roomy: 'p-2' } },
  defaultVariants: { inset: 'compact' },
})

/** Indents a row without an icon so that it lines up with those that have one. */
interface Inset {
  inset?: boolean
}

export const DropdownMenu = Menu.Root
export const DropdownMenuTrigger = part(Menu.Trigger, 'dropdown-menu-trigger')
export const DropdownMenuGroup = part(Menu.Group, 'dropdown-menu-group')
export const DropdownMenuRadioGroup = part(Menu.RadioGroup, 'dropdown-menu-radio-group')
export const DropdownMenuSeparator = part(
  Menu.Separator,
  'dropdown-menu-separator',
  'menu-separator',
)
export const DropdownMenuSub = Menu.SubmenuRoot

type ContentProps = PartProps<typeof Menu.Popup> & Placement & VariantProps<typeof density>

export const DropdownMenuContent = ({
  side = 'bottom',
  sideOffset = 4,
  align = 'start',
  alignOffset = 0,
  inset,
  className,
  ...props
}: ContentProps) => (
  <Menu.Portal>
    <Menu.Positioner {...{ side, sideOffset, align, alignOffset }} className="hides-with-anchor">
      <Menu.Popup
        data-slot="dropdown-menu-content"
        className={mergeClassNames(density({ inset }), className)}
        {...props}
      />
    </Menu.Positioner>
  </Menu.Portal>
)

export const DropdownMenuSubContent = ({ className, ...props }: ContentProps) => (
  <DropdownMenuContent
    data-slot="dropdown-menu-sub-content"
    side="right"
    sideOffset={0}
    alignOffset={-3}
    className={mergeClassNames('w-auto min-w-[96px] shadow-lg', className)}
    {...props}
  />
)

export const DropdownMenuLabel = ({ inset, className, ...props }: PartProps<'div'> & Inset) => (
  <div
    data-slot="dropdown-menu-label"
    data-inset={inset}
    className={mergeClassNames('menu-label', className)}
    {...props}
  />
)

interface ItemProps extends PartProps<typeof Menu.Item>, Inset {
  variant?: 'default' | 'destructive'
}

export const DropdownMenuItem = ({
  variant = 'default',
  inset,
  className,
  ...props
}: ItemProps) => (
  <Menu.Item
    data-slot="dropdown-menu-item"
    data-variant={variant}
    data-inset={inset}
    className={mergeClassNames('menu-item', className)}
    {...props}
  />
)

interface SubTriggerProps extends PartProps<typeof Menu.SubmenuTrigger>, Inset {
  side?: 'left' | 'right'
}

export const DropdownMenuSubTrigger = ({
  side = 'right',
  inset,
  className,
  children,
  ...props
}: SubTriggerProps) => (
  <Menu.SubmenuTrigger
    data-slot="dropdown-menu-sub-trigger"
    data-inset={inset}
    className={mergeClassNames('menu-item', className)}
    {...props}
  >
    {children}
    <Glyph name={side === 'left' ? 'chevronLeft' : 'chevronRight'} className="ms-auto" />
  </Menu.SubmenuTrigger>
)

export const DropdownMenuCheckboxItem = ({
  inset,
  className,
  children,
  ...props
}: PartProps<typeof Menu.CheckboxItem> & Inset) => (
  <Menu.CheckboxItem
    data-slot="dropdown-menu-checkbox-item"
    data-inset={inset}
    className={mergeClassNames('menu-item menu-item-marked', className)}
    {...props}
  >
    {children}
    <Menu.CheckboxItemIndicator
      data-slot="dropdown-menu-checkbox-item-indicator"
      className="menu-mark"
    >
      <Glyph name="check" />
    </Menu.CheckboxItemIndicator>
  </Menu.CheckboxItem>
)

export const DropdownMenuRadioItem = ({
  inset,
  className,
  children,
  ...props
}: PartProps<typeof Menu.RadioItem> & Inset) => (
  <Menu.RadioItem
    data-slot="dropdown-menu-radio-item"
    data-inset={inset}
    className={mergeClassNames('menu-item menu-item-marked', className)}
    {...props}
  >
    {children}
    <Menu.RadioItemIndicator data-slot="dropdown-menu-radio-item-indicator" className="menu-mark">
      <Glyph name="check" />
    </Menu.RadioItemIndicator>
  </Menu.RadioItem>
)

/** A checkbox item drawn as a switch; the whole row is the control. */
export const DropdownMenuSwitchItem = ({
  inset,
  className,
  children,
  ...props
}: PartProps<typeof Menu.CheckboxItem> & Inset) => (
  <Menu.CheckboxItem
    data-slot="dropdown-menu-switch-item"
    data-inset={inset}
    className={mergeClassNames('menu-item', className)}
    {...props}
  >
    {children}
    <SwitchMark />
  </Menu.CheckboxItem>
)
