import { useRender } from '@base-ui/react/use-render'
import { mergeClassNames } from '@pages/foundation/kit/class-names'

/** A bar whose middle part stays centred, whatever its sides contain. */
export const StatusBar = ({ className, render, ...props }: useRender.ComponentProps<'div'>) =>
  useRender({
    defaultTagName: 'div',
    render,
    props: { className: mergeClassNames('status-bar', className), ...props },
  })
