import { HugeiconsIcon, type IconSvgElement } from '@hugeicons/react'

type LineIconProps = {
  readonly icon: IconSvgElement
  readonly size?: number
  readonly className?: string
}

/** An icon as the interface draws it. Words beside it, or the name of its button, say what it means. */
export const LineIcon = ({ icon, size = 16, className }: LineIconProps) => (
  <HugeiconsIcon
    icon={icon}
    size={size}
    strokeWidth={1.5}
    className={className}
    pointerEvents="none"
    aria-hidden="true"
  />
)
