import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button, type ButtonProps } from '@pages/foundation/kit/button'

/** A round icon button on a graph. */
export const GraphButton = ({
  icon,
  children,
  ...button
}: ButtonProps & { icon: IconSvgElement }) => (
  <Button
    variant="ghost"
    size="icon"
    className="relative rounded-full aria-pressed:bg-(--wash) aria-pressed:text-primary-text"
    {...button}
  >
    <LineIcon icon={icon} />
    {children}
  </Button>
)
