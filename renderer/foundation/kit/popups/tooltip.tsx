/*
 * Wraps the library's tooltip with the program's look and defaults. The popup can't be hovered, so
 * it goes when the pointer leaves the trigger, and it is drawn in a portal, outside the boxes that
 * could clip it.
 */
import { Tooltip as Primitive } from '@base-ui/react/tooltip'
import { mergeClassNames } from '../class-names'
import { type PartProps, type Placement, part } from '../part'

/**
 * Tooltips below it open without a wait unless the caller passes a `delay`.
 */
export const TooltipProvider = ({ delay = 0, ...props }: Primitive.Provider.Props) => (
  <Primitive.Provider delay={delay} {...props} />
)

/** Escape doesn't close the tooltip but the popup around it, which would otherwise need a second press. */
export const Tooltip = ({ onOpenChange, ...props }: Primitive.Root.Props) => (
  <Primitive.Root
    disableHoverablePopup
    onOpenChange={(isOpen, details) => {
      // The library stops an Escape that it has handled. This lets the same key press travel on,
      // whether or not the caller listens for changes.
      if (details.reason === 'escape-key') details.allowPropagation()
      onOpenChange?.(isOpen, details)
    }}
    {...props}
  />
)

export const TooltipTrigger = part(Primitive.Trigger, 'tooltip-trigger')

/**
 * Placement props go to the positioner, the others to the popup, where they can replace the role
 * and the slot name.
 */
export const TooltipContent = ({
  side = 'top',
  sideOffset = 4,
  align = 'center',
  alignOffset = 0,
  anchor,
  className,
  children,
  ...props
}: PartProps<typeof Primitive.Popup> & Placement & Pick<Primitive.Positioner.Props, 'anchor'>) => (
  <Primitive.Portal>
    <Primitive.Positioner
      {...{ side, sideOffset, align, alignOffset, anchor }}
      className="tooltip-place hides-with-anchor"
    >
      <Primitive.Popup
        data-slot="tooltip-content"
        role="tooltip"
        className={mergeClassNames('popup tooltip', className)}
        {...props}
      >
        {children}
        <Primitive.Arrow className="tooltip-arrow" />
      </Primitive.Popup>
    </Primitive.Positioner>
  </Primitive.Portal>
)
