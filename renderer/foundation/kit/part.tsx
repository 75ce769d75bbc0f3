import type { Popover } from '@base-ui/react/popover'
import type { ComponentProps, ElementType } from 'react'
import { mergeClassNames } from './class-names'

/** What a kit part takes: everything the element below it takes, with a plain class list. */
export type PartProps<Below extends ElementType> = Omit<ComponentProps<Below>, 'className'> & {
  className?: string
}

/** Where a popup stands beside its anchor. */
export type Placement = Pick<
  Popover.Positioner.Props,
  'side' | 'sideOffset' | 'align' | 'alignOffset'
>

/**
 * A part that adds only a slot name and a look to the element below it; all else passes through.
 * @__NO_SIDE_EFFECTS__
 */
export function part<Below extends ElementType>(below: Below, slot: string, look?: string) {
  const Element: ElementType = below
  // biome-ignore lint/correctness/noComponentHookFactories: parts are made once, when their module loads
  const Part = ({ className, ...props }: PartProps<Below>) => (
    <Element data-slot={slot} className={mergeClassNames(look, className)} {...props} />
  )
  Part.displayName = slot
  return Part
}
