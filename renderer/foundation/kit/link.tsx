import type { ComponentProps } from 'react'

/**
 * A link within the program; its `onClick` follows it. It has no address: under the pointer or with the
 * focus, one would be shown in a bubble over the window's footer.
 */
export const Link = ({ onKeyDown, ...props }: Omit<ComponentProps<'a'>, 'href'>) => (
  <a
    role="link"
    tabIndex={0}
    data-link
    {...props}
    onKeyDown={event => {
      onKeyDown?.(event)
      const { key, defaultPrevented, target, currentTarget, ctrlKey, metaKey } = event
      if (key !== 'Enter' || defaultPrevented || target !== currentTarget) return
      event.preventDefault()
      const click = { bubbles: true, cancelable: true, ctrlKey, metaKey }
      currentTarget.dispatchEvent(new MouseEvent('click', click))
    }}
  />
)
