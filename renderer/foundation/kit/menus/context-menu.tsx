/*
 * Builds the menu that opens on a right click, in the look of the kit's other menus. The root
 * passes its open changes through `withPressBeside`, the trigger filters which right clicks count,
 * and the content is placed in a portal. Submenus reuse that content with another offset, and the
 * rows are those of the dropdown menu under slot names of their own.
 */
import { ContextMenu as Primitive } from '@base-ui/react/context-menu'
import { mergeClassNames } from '../class-names'
import { type PartProps, type Placement, part } from '../part'
import { DropdownMenuItem, DropdownMenuSeparator, DropdownMenuSubTrigger } from './dropdown-menu'
import { KeyboardShortcut } from './keyboard-shortcut'
import { withPressBeside } from './press-beside-menu'

export const ContextMenu = ({ onOpenChange, ...props }: Primitive.Root.Props) => (
  <Primitive.Root onOpenChange={withPressBeside(onOpenChange)} {...props} />
)

/**
 * Ignores right clicks in a dialog that was opened from within the trigger: React bubbles them up through the portal.
 */
const ownPressesOnly: Primitive.Trigger.Props['onContextMenu'] = event => {
  // React's bubbling follows the component tree, `contains` the DOM. A dialog in a portal is a
  // child in the first but not in the second, which tells its clicks apart.
  const isWithin = event.currentTarget.contains(event.target as Node)
  if (!isWithin) event.preventBaseUIHandler()
}

/**
 * `onContextMenu` is left out of the props because they are spread last: a caller's handler would
 * replace the filter.
 */
export const ContextMenuTrigger = ({
  className,
  ...props
}: Omit<PartProps<typeof Primitive.Trigger>, 'onContextMenu'>) => (
  <Primitive.Trigger
    data-slot="context-menu-trigger"
    className={mergeClassNames('select-none', className)}
    onContextMenu={ownPressesOnly}
    {...props}
  />
)
export const ContextMenuSub = Primitive.SubmenuRoot

/**
 * `finalFocus` is false so that closing the menu doesn't move the focus back to the trigger; a
 * caller can override it, as the props come later.
 */
export const ContextMenuContent = ({
  side = 'right',
  sideOffset = 0,
  align = 'start',
  alignOffset = 4,
  className,
  ...props
}: PartProps<typeof Primitive.Popup> & Placement) => (
  <Primitive.Portal>
    <Primitive.Positioner
      {...{ side, sideOffset, align, alignOffset }}
      className="hides-with-anchor"
    >
      <Primitive.Popup
        data-slot="context-menu-content"
        className={mergeClassNames('popup menu', className)}
        finalFocus={false}
        {...props}
      />
    </Primitive.Positioner>
  </Primitive.Portal>
)

/**
 * The offset of -3 replaces the default of 4, and the slot name replaces that of the outer menu,
 * since the content spreads its props last.
 */
export const ContextMenuSubContent = ({
  className,
  ...props
}: PartProps<typeof Primitive.Popup> & Placement) => (
  <ContextMenuContent
    data-slot="context-menu-sub-content"
    alignOffset={-3}
    className={mergeClassNames('shadow-lg', className)}
    {...props}
  />
)

export const ContextMenuItem = part(DropdownMenuItem, 'context-menu-item')
export const ContextMenuSubTrigger = part(DropdownMenuSubTrigger, 'context-menu-sub-trigger')
export const ContextMenuSeparator = part(DropdownMenuSeparator, 'context-menu-separator')

/**
 * Plain text is drawn as a keyboard shortcut; other children, such as an element, are shown as
 * they are.
 */
export const ContextMenuShortcut = ({ className, children, ...props }: PartProps<'span'>) => (
  <span
    data-slot="context-menu-shortcut"
    className={mergeClassNames('ms-auto ps-4', className)}
    {...props}
  >
    {typeof children === 'string' ? <KeyboardShortcut>{children}</KeyboardShortcut> : children}
  </span>
)
