import { Menu } from '@base-ui/react/menu'
import { cva, type VariantProps } from 'class-variance-authority'
import {
  type ComponentProps,
  createContext,
  type ElementType,
  type MouseEvent,
  type ReactNode,
  type SyntheticEvent,
  useRef,
} from 'react'
import { mergeClassNames } from '../class-names'
import { SwitchMark } from '../fields/switch'
import { Glyph } from '../glyph'
import { type PartProps, type Placement, part } from '../part'
import { keepOpenWhileWriting } from '../popups/keep-open-while-writing'
import { withPressBeside } from './press-beside-menu'

const density = cva('popup menu', {
  variants: { inset: { compact: 'p-0.75', regular: 'p-1', roomy: 'p-2' } },
  defaultVariants: { inset: 'compact' },
})

/** Indents a row without an icon so that it lines up with those that have one. */
interface Inset {
  inset?: boolean
}

/** Closes a menu with all its submenus. */
export const CloseMenu = createContext(() => {})

export function DropdownMenu({ onOpenChange, ...props }: Menu.Root.Props) {
  const actions = useRef<Menu.Root.Actions>(null)
  return (
    <CloseMenu value={() => actions.current?.close()}>
      <Menu.Root actionsRef={actions} onOpenChange={withPressBeside(onOpenChange)} {...props} />
    </CloseMenu>
  )
}
export const DropdownMenuTrigger = part(Menu.Trigger, 'dropdown-menu-trigger')
export const DropdownMenuGroup = part(Menu.Group, 'dropdown-menu-group')
export const DropdownMenuRadioGroup = part(Menu.RadioGroup, 'dropdown-menu-radio-group')
export const DropdownMenuSeparator = part(
  Menu.Separator,
  'dropdown-menu-separator',
  'menu-separator',
)
export const DropdownMenuSub = Menu.SubmenuRoot

type ContentProps = PartProps<typeof Menu.Popup> &
  Placement &
  VariantProps<typeof density> &
  Pick<Menu.Positioner.Props, 'anchor'> & {
    /** A menu holds nothing but entries: one with a field is a dialog, with its entries in `MenuEntries`. */
    hasField?: boolean
  }

export const DropdownMenuContent = ({
  side = 'bottom',
  sideOffset = 4,
  align = 'start',
  alignOffset = 0,
  anchor,
  inset,
  hasField = false,
  className,
  ...props
}: ContentProps) => (
  <Menu.Portal>
    <Menu.Positioner
      {...{ side, sideOffset, align, alignOffset, anchor }}
      className="hides-with-anchor"
    >
      <Menu.Popup
        data-slot="dropdown-menu-content"
        className={mergeClassNames(density({ inset }), className)}
        finalFocus={false}
        {...(hasField && { role: 'dialog' })}
        {...props}
      />
    </Menu.Positioner>
  </Menu.Portal>
)

const noteWriting = ({ currentTarget }: SyntheticEvent<HTMLElement>) =>
  currentTarget.setAttribute('data-writing', '')

export const DropdownMenuSubContent = ({ className, ...props }: ContentProps) => (
  <DropdownMenuContent
    {...(props.hasField && { ref: keepOpenWhileWriting, onInput: noteWriting })}
    data-slot="dropdown-menu-sub-content"
    side="right"
    sideOffset={0}
    alignOffset={-3}
    className={mergeClassNames('w-auto min-w-[96px] shadow-lg', className)}
    {...props}
  />
)

/** The entries of a popup that also has a field. */
export const MenuEntries = ({ children }: { readonly children: ReactNode }) => (
  <Menu.List className="contents">{children}</Menu.List>
)

/**
 * A row of a menu; `end` stands behind whatever the caller puts on it.
 * @__NO_SIDE_EFFECTS__
 */
function menuRow<Below extends ElementType>(
  below: Below,
  slot: string,
  look: string,
  end?: ReactNode,
) {
  const Row: ElementType = part(below, slot, look)
  // biome-ignore lint/correctness/noComponentHookFactories: rows are made once, when this module loads
  const MenuRow = ({ inset, children, ...props }: PartProps<Below> & Inset) => (
    <Row data-inset={inset} {...props}>
      {children}
      {end}
    </Row>
  )
  MenuRow.displayName = slot
  return MenuRow
}

export const DropdownMenuLabel = menuRow('div', 'dropdown-menu-label', 'menu-label')

const PlainRow = menuRow(Menu.Item, 'dropdown-menu-item', 'menu-item')

interface ItemProps extends ComponentProps<typeof PlainRow> {
  variant?: 'default' | 'destructive'
}

export const DropdownMenuItem = ({ variant = 'default', ...props }: ItemProps) => (
  <PlainRow data-variant={variant} {...props} />
)

const SubmenuRow = menuRow(Menu.SubmenuTrigger, 'dropdown-menu-sub-trigger', 'menu-item')

interface SubTriggerProps extends ComponentProps<typeof SubmenuRow> {
  /** Where the chevron points; the submenu itself is placed by its content. */
  side?: 'left' | 'right'
}

const isOpen = ({ ariaExpanded }: Element) => ariaExpanded === 'true'

type RowEvent = MouseEvent<HTMLElement> & { preventBaseUIHandler: () => void }

/**
 * A menu's focus follows the pointer. Who pushes the mouse aside to type in the submenu, or presses its row
 * after that has opened it, must not lose the field by it; nor who lets go of the button that has opened it.
 */
const keepFocusInField = (event: RowEvent) => {
  const { currentTarget: row } = event
  if (!isOpen(row) || row.ariaHasPopup !== 'dialog') return
  event.preventDefault()
  event.preventBaseUIHandler()
}

const openOnClick = (event: RowEvent) => {
  const isByKey = event.detail === 0
  if (isByKey) return
  keepFocusInField(event)
  const { currentTarget: row } = event
  // a busy page may have missed that the pointer came
  if (!isOpen(row)) row.dispatchEvent(new globalThis.MouseEvent('mousemove', { bubbles: true }))
}

export const DropdownMenuSubTrigger = ({
  side = 'right',
  openOnHover = true,
  children,
  ...props
}: SubTriggerProps) => (
  <SubmenuRow
    openOnHover={openOnHover}
    onMouseMove={keepFocusInField}
    onPointerLeave={keepFocusInField}
    onMouseDown={openOnHover ? keepFocusInField : undefined}
    onClick={openOnHover ? openOnClick : keepFocusInField}
    {...props}
  >
    {children}
    <Glyph name={side === 'left' ? 'chevronLeft' : 'chevronRight'} className="ms-auto" />
  </SubmenuRow>
)

export const DropdownMenuCheckboxItem = menuRow(
  Menu.CheckboxItem,
  'dropdown-menu-checkbox-item',
  'menu-item menu-item-marked',
  <Menu.CheckboxItemIndicator
    data-slot="dropdown-menu-checkbox-item-indicator"
    className="menu-mark"
  >
    <Glyph name="check" />
  </Menu.CheckboxItemIndicator>,
)

export const DropdownMenuRadioItem = menuRow(
  Menu.RadioItem,
  'dropdown-menu-radio-item',
  'menu-item menu-item-marked',
  <Menu.RadioItemIndicator data-slot="dropdown-menu-radio-item-indicator" className="menu-mark">
    <Glyph name="check" />
  </Menu.RadioItemIndicator>,
)

/** A checkbox item drawn as a switch; the whole row is the control. */
export const DropdownMenuSwitchItem = menuRow(
  Menu.CheckboxItem,
  'dropdown-menu-switch-item',
  'menu-item',
  <SwitchMark />,
)
