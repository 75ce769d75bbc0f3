/*
 * Draws the two kinds of block in an inspector. Each takes its own props out, turns them into
 * classes and leaves the element to `useRender`, so a caller can swap the `div` through `render`.
 * The other props are spread after `className`, which they can no longer contain, so they can't
 * undo the merged classes.
 */
import { useRender } from '@base-ui/react/use-render'
import { mergeClassNames } from './class-names'

type InspectorProps = useRender.ComponentProps<'div'> & { variant?: 'primary' | 'secondary' }

/** A block of an inspector panel. */
export const InspectorSection = ({
  variant = 'primary',
  collapsed = false,
  className,
  render,
  ...props
}: InspectorProps & { collapsed?: boolean }) =>
  useRender({
    defaultTagName: 'div',
    render,
    props: {
      className: mergeClassNames(
        'inspector-section',
        collapsed ? 'rounded-sm' : 'rounded-lg',
        variant === 'primary' ? 'bg-background' : 'secondary-sidebar-surface',
        className,
      ),
      ...props,
    },
  })

/** The body of an inspector panel. */
export const InspectorSurface = ({
  variant = 'primary',
  className,
  render,
  ...props
}: InspectorProps) =>
  useRender({
    defaultTagName: 'div',
    render,
    props: {
      className: mergeClassNames(
        'inspector-surface',
        variant === 'primary' ? 'bg-background' : 'secondary-sidebar-surface faded-dot-bg gap-1',
        className,
      ),
      ...props,
    },
  })
