/*
 * Renders a span, or the element given as `render`, with the chip look and data attributes for
 * slot and variant. Other props come last and can replace those attributes, while a given class is
 * merged with the look.
 */
import { useRender } from '@base-ui/react/use-render'
import { cva, type VariantProps } from 'class-variance-authority'
import { mergeClassNames } from './class-names'

const look = cva('chip', {
  variants: { variant: { default: '' } },
})

type BadgeProps = useRender.ComponentProps<'span'> & VariantProps<typeof look>

/** A small label; `--chip` in its style gives it another colour. */
export const Badge = ({ variant = 'default', className, render, ...props }: BadgeProps) =>
  useRender({
    defaultTagName: 'span',
    render,
    props: {
      'data-slot': 'badge',
      'data-variant': variant,
      className: mergeClassNames(look({ variant }), className),
      ...props,
    },
  })
