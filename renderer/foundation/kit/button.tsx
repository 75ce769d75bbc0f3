/*
 * Draws a button in one of several looks and, if asked, hangs a tooltip on it. `Button` takes its
 * classes from `buttonVariants`, which other elements can use for the same look. It then returns
 * the bare button, the button as tooltip trigger, or a focusable wrapper around a disabled button.
 */
import { Button as Primitive } from '@base-ui/react/button'
import { cva, type VariantProps } from 'class-variance-authority'
import { type ReactNode, useId } from 'react'
import { mergeClassNames } from './class-names'
import type { PartProps, Placement } from './part'
import { Tooltip, TooltipContent, TooltipTrigger } from './popups/tooltip'

const look = cva('button', {
  variants: {
    variant: {
      default: 'button-default',
      secondary: 'button-secondary',
      outline: 'button-outline',
      ghost: 'button-ghost',
      destructive: 'button-destructive',
      link: 'button-link',
      icon: 'button-ghost',
      invisible: '',
    },
    size: {
      xs: 'button-xs',
      sm: 'button-sm',
      md: '',
      lg: 'button-lg',
      icon: 'button-icon',
      iconXs: 'button-icon-xs',
      iconSm: 'button-icon-sm',
      iconLg: 'button-icon-lg',
      'icon-xs': 'button-icon-xs',
      'icon-sm': 'button-icon-sm',
    },
  },
  defaultVariants: { variant: 'default', size: 'md' },
})

type ButtonLook = VariantProps<typeof look> & { className?: string }

/** The classes of a button, for a link or another element that should look like one. */
export const buttonVariants = ({ variant, size, className }: ButtonLook) =>
  mergeClassNames(look({ variant, size: variant === 'icon' ? 'icon' : size }), className)

export interface ButtonProps extends PartProps<typeof Primitive>, Omit<ButtonLook, 'className'> {
  tooltip?: ReactNode
  tooltipPosition?: Placement['side']
  tooltipClassName?: string
  pressFeedback?: 'scale' | 'none'
}

export function Button({
  variant = 'default',
  size,
  tooltip,
  tooltipPosition = 'top',
  tooltipClassName,
  pressFeedback = 'scale',
  className,
  ...props
}: ButtonProps) {
  // Called on every render, even when the id goes unused, because hooks must keep their order.
  const ownId = useId()
  const id = props.id ?? ownId
  // The `icon` variant counts whatever its size, as `buttonVariants` also forces the `icon` size
  // on it. The optional call covers a size of null.
  const isIconButton = variant === 'icon' || size?.startsWith('icon')
  // An icon has no text to name the button, so a plain string tooltip becomes its accessible name.
  // Other nodes cannot serve as an `aria-label`.
  const tooltipName = isIconButton && typeof tooltip === 'string' ? tooltip : undefined
  // A disabled button gets no pointer or focus events, so its tooltip needs a wrapper.
  const needsWrapper = tooltip && props.disabled && !props.focusableWhenDisabled
  // The id and `aria-label` follow the spread so that they hold, and each prefers the caller's
  // value. The wrapper needs the id because its `aria-labelledby` takes its name from the button.
  const button = (
    <Primitive
      data-slot="button"
      data-press-feedback={variant === 'link' ? 'none' : pressFeedback}
      className={buttonVariants({ variant, size, className })}
      {...props}
      {...(needsWrapper && { id })}
      aria-label={props['aria-label'] ?? (tooltipName || undefined)}
    />
  )
  if (!tooltip) return button

  // The two triggers have different keys, so React mounts a new one when the button changes
  // between wrapped and bare.
  return (
    <Tooltip>
      {needsWrapper ? (
        <TooltipTrigger
          key="wrapper"
          render={<span />}
          role="group"
          aria-labelledby={id}
          tabIndex={0}
          className="inline-flex"
        >
          {button}
        </TooltipTrigger>
      ) : (
        <TooltipTrigger key="button" data-slot="button" render={button} />
      )}
      <TooltipContent side={tooltipPosition} className={tooltipClassName}>
        {tooltip}
      </TooltipContent>
    </Tooltip>
  )
}
