/*
 * Draws an icon at a fixed size, hidden from screen readers.
 */
import { HugeiconsIcon, type IconSvgElement } from '@hugeicons/react'

export const SettingsIcon = ({ icon }: { icon: IconSvgElement }) => (
  <HugeiconsIcon icon={icon} size={16} strokeWidth={1.5} className="flex-none" aria-hidden="true" />
)
