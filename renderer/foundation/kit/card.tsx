/*
 * Draws a bordered column whose gap and vertical padding follow `size`: step 4 by default, step 3
 * for `sm`. A leading picture removes the top padding and a footer slot the bottom one. Given
 * classes are merged last and win conflicts.
 */
import { mergeClassNames } from './class-names'
import { type PartProps, part } from './part'

type CardProps = PartProps<'div'> & { readonly size?: 'default' | 'sm' }

/** A plain block on a page. Pictures at its top or bottom reach its edge. */
export const Card = ({ size = 'default', className, ...props }: CardProps) => (
  <div
    data-slot="card"
    data-size={size}
    className={mergeClassNames(
      'flex flex-col overflow-hidden rounded-lg border border-border bg-card text-card-foreground',
      size === 'sm' ? 'gap-3 py-3' : 'gap-4 py-4',
      'has-data-[slot=card-footer]:pb-0 has-[>img:first-child]:pt-0',
      '*:[img:first-child]:rounded-t-lg *:[img:last-child]:rounded-b-lg',
      className,
    )}
    {...props}
  />
)

export const CardDescription = part('div', 'card-description', 'text-sm text-muted-foreground')
