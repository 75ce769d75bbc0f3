import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button, type ButtonProps } from '@pages/foundation/kit/button'

type IconActionProps = ButtonProps & {
  readonly icon: IconSvgElement
  readonly 'aria-label': string
}

/** An action in the bar above a document; its name is its tooltip unless another is given. */
export const IconAction = ({ icon, ...props }: IconActionProps) => (
  <Button
    variant="ghost"
    size="iconSm"
    tooltip={props['aria-label']}
    tooltipPosition="bottom"
    {...props}
  >
    <LineIcon icon={icon} />
  </Button>
)
