import Alert02Icon from '@hugeicons/core-free-icons/Alert02Icon'
import ArrowDown01Icon from '@hugeicons/core-free-icons/ArrowDown01Icon'
import ArrowLeft01Icon from '@hugeicons/core-free-icons/ArrowLeft01Icon'
import ArrowRight01Icon from '@hugeicons/core-free-icons/ArrowRight01Icon'
import ArrowUp01Icon from '@hugeicons/core-free-icons/ArrowUp01Icon'
import Cancel01Icon from '@hugeicons/core-free-icons/Cancel01Icon'
import MinusSignIcon from '@hugeicons/core-free-icons/MinusSignIcon'
import PlusSignIcon from '@hugeicons/core-free-icons/PlusSignIcon'
import Search01Icon from '@hugeicons/core-free-icons/Search01Icon'
import Tick02Icon from '@hugeicons/core-free-icons/Tick02Icon'
import { HugeiconsIcon } from '@hugeicons/react'

/** The few signs the kit draws itself. */
const glyphs = {
  alert: Alert02Icon,
  check: Tick02Icon,
  chevronDown: ArrowDown01Icon,
  chevronLeft: ArrowLeft01Icon,
  chevronRight: ArrowRight01Icon,
  chevronUp: ArrowUp01Icon,
  cross: Cancel01Icon,
  minus: MinusSignIcon,
  plus: PlusSignIcon,
  search: Search01Icon,
}

interface GlyphProps {
  name: keyof typeof glyphs
  size?: number
  className?: string
}

export const Glyph = ({ name, size = 14, className }: GlyphProps) => (
  <HugeiconsIcon
    icon={glyphs[name]}
    size={size}
    strokeWidth={2}
    className={className}
    pointerEvents="none"
    aria-hidden="true"
  />
)
