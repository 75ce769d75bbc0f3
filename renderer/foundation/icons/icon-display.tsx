import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { renderIconByName } from './icon'

interface IconDisplayProps {
  icon?: string | null
  type?: 'file' | 'folder'
  size?: number
  className?: string
}

/** The icon of a thing in the project; a page or a folder when it has none of its own. */
export const IconDisplay = ({ icon, type = 'file', size = 16, className }: IconDisplayProps) => {
  return (
    <div className={className}>
      {icon ? (
        renderIconByName(icon, { size, strokeWidth: 1.5 })
      ) : (
        <HugeiconsIcon
          icon={type === 'file' ? File02Icon : Folder01Icon}
          size={size}
          strokeWidth={1.5}
          aria-hidden="true"
        />
      )}
    </div>
  )
}
