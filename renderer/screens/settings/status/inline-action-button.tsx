import { mergeClassNames } from '@pages/foundation/kit/class-names'
import type { ComponentProps } from 'react'

/** A light action within a sentence. */
export const InlineActionButton = ({ className, ...props }: ComponentProps<'button'>) => (
  <button
    type="button"
    className={mergeClassNames(
      'rounded-xs text-foreground underline decoration-(--link-line) underline-offset-3 hover:decoration-current disabled:pointer-events-none disabled:opacity-50',
      className,
    )}
    {...props}
  />
)
