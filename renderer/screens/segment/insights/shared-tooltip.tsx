import { Tooltip, TooltipContent } from '@pages/foundation/kit/popups/tooltip'
import { type ReactNode, type SyntheticEvent, useState } from 'react'

/** One tooltip for everything inside that has a `data-tip`: a chart can have thousands of marks. */
export function SharedTooltip({ children }: { readonly children: ReactNode }) {
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  const follow = ({ target }: SyntheticEvent) =>
    setAnchor((target as Element).closest<HTMLElement>('[data-tip]'))
  const hide = () => setAnchor(null)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only watches the buttons in it
    <div
      className="contents"
      onPointerOver={follow}
      onFocus={follow}
      onPointerLeave={hide}
      onBlur={hide}
    >
      {children}
      {anchor?.isConnected && (
        <Tooltip open onOpenChange={hide}>
          <TooltipContent anchor={anchor} className="pointer-events-none max-w-64">
            {anchor.dataset.tip}
          </TooltipContent>
        </Tooltip>
      )}
    </div>
  )
}
