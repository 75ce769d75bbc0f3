import { useRender } from '@base-ui/react/use-render'
import { mergeClassNames } from '@pages/foundation/kit/class-names'

/** A bar whose middle stays in the middle, whatever its sides hold. */
export const StatusBar = ({ className, render, ...props }: useRender.ComponentProps<'div'>) =>
  useRender({
    defaultTagName: 'div',
    render,
    props: { className: mergeClassNames('status-bar', className), ...props },
  })
