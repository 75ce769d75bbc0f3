/*
 * Places a popup at its trigger or at a given anchor, either in a portal on the page or inside the
 * element where it is written. `PopoverContent` sends the placement props to the positioner and
 * the rest to the popup, after the defaults, so a caller can replace `initialFocus` or
 * `finalFocus`. Closing does not move the focus back to the trigger unless the caller asks for it.
 */
import { Popover as Primitive } from '@base-ui/react/popover'
import { cva, type VariantProps } from 'class-variance-authority'
import { useRef, useState } from 'react'
import { mergeClassNames } from '../class-names'
import { hasField } from '../focus/steady-focus'
import type { PartProps, Placement } from '../part'

export const Popover = Primitive.Root
export const PopoverTrigger = Primitive.Trigger
export const PopoverTitle = Primitive.Title

const look = cva('popup max-h-(--available-height) overflow-y-auto', {
  variants: {
    variant: {
      default: 'flex w-72 flex-col gap-2.5 p-2.5',
      editor: 'w-fit p-1',
      editorFlush: 'w-fit overflow-x-clip',
    },
  },
  defaultVariants: { variant: 'default' },
})

/** One that is too tall scrolls. Beside its button it would cover the rest of the bar. */
const ABOVE_OR_BELOW = { fallbackAxisSide: 'none' } as const

type ContentProps = PartProps<typeof Primitive.Popup> &
  VariantProps<typeof look> &
  Placement &
  Pick<
    Primitive.Positioner.Props,
    'anchor' | 'collisionPadding' | 'collisionAvoidance' | 'disableAnchorTracking'
  > & {
    portalled?: boolean
    hideWhenDetached?: boolean
  }

/**
 * The default of `collisionAvoidance` depends on `side`: `bottom` gets `ABOVE_OR_BELOW`, while
 * `left` gets `undefined` and so the library's own behaviour. A value from the caller replaces it
 * whole.
 */
export function PopoverContent({
  side = 'bottom',
  sideOffset = 4,
  align = 'center',
  alignOffset = 0,
  anchor,
  collisionPadding = 8,
  collisionAvoidance = side === 'top' || side === 'bottom' ? ABOVE_OR_BELOW : undefined,
  disableAnchorTracking,
  variant,
  portalled = true,
  hideWhenDetached = false,
  className,
  ...props
}: ContentProps) {
  // State and not a ref, because the wrapping `div` exists only after the first commit, and
  // setting it must render again to give the portal its container.
  const [place, setPlace] = useState<HTMLElement | null>(null)
  // Read on opening to place the focus. Opened by anything but a mouse, the popover uses the
  // library's choice; by mouse, the result of `hasField` counts if there is one, otherwise the
  // popup itself takes the focus.
  const popup = useRef<HTMLDivElement>(null)
  // on its first button, the blank before the next words would press that
  const takesFocus = (openedBy: string) =>
    openedBy !== 'mouse' || !popup.current || hasField(popup.current) || popup.current
  const placed = (
    <Primitive.Positioner
      {...{ side, sideOffset, align, alignOffset, anchor, collisionPadding, collisionAvoidance }}
      disableAnchorTracking={disableAnchorTracking}
      className={hideWhenDetached ? 'hides-with-anchor' : undefined}
    >
      <Primitive.Popup
        ref={popup}
        initialFocus={takesFocus}
        data-slot="popover-content"
        className={mergeClassNames(look({ variant }), className)}
        finalFocus={false}
        {...props}
      />
    </Primitive.Positioner>
  )
  if (portalled) return <Primitive.Portal>{placed}</Primitive.Portal>
  // In place, what surrounds the popover takes presses and focus inside it for its own.
  return (
    <div ref={setPlace} className="contents">
      <Primitive.Portal container={place}>{placed}</Primitive.Portal>
    </div>
  )
}
