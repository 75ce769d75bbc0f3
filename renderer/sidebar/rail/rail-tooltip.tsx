import { Tooltip, TooltipContent, TooltipTrigger } from '@pages/foundation/kit/popups/tooltip'
import type { ReactElement, ReactNode } from 'react'

type RailTooltipProps = {
  readonly text: ReactNode
  /** Something else opens on that side. */
  readonly disabled: boolean
  readonly children: ReactElement
}

/** Names an icon of the rail, on the side where the page is. */
export const RailTooltip = ({ text, disabled, children }: RailTooltipProps) => (
  <Tooltip disabled={disabled}>
    <TooltipTrigger render={children} />
    <TooltipContent side="right">{text}</TooltipContent>
  </Tooltip>
)
