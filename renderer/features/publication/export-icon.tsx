/*
 * Draws a line icon that gives way to a spinner while busy, one that stands still where reduced
 * motion is asked for.
 */
import Loading03Icon from '@hugeicons/core-free-icons/Loading03Icon'
import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'

/** Replaced by a spinner while the export runs. */
export const ExportIcon = ({
  icon,
  isBusy,
}: {
  readonly icon: IconSvgElement
  readonly isBusy: boolean
}) => (
  <LineIcon
    icon={isBusy ? Loading03Icon : icon}
    className={isBusy ? 'motion-safe:animate-spin' : undefined}
  />
)
