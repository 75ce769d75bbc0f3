import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import FolderOpenIcon from '@hugeicons/core-free-icons/FolderOpenIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import type { CSSProperties } from 'react'
import { renderIconByName } from './icon'

interface IconDisplayProps {
  icon?: string | null
  type?: 'file' | 'folder'
  folderOpen?: boolean
  size?: number
  strokeWidth?: number
  style?: CSSProperties
  className?: string
}

/** The icon of a thing in the project; a page or a folder when it has none of its own. */
export const IconDisplay = ({
  icon,
  type = 'file',
  folderOpen = false,
  size = 16,
  strokeWidth = 1.5,
  style,
  className,
}: IconDisplayProps) => {
  const folder = folderOpen ? FolderOpenIcon : Folder01Icon
  return (
    <div className={className}>
      {icon ? (
        renderIconByName(icon, { size, style, strokeWidth })
      ) : (
        <HugeiconsIcon
          icon={type === 'file' ? File02Icon : folder}
          size={size}
          strokeWidth={strokeWidth}
          style={type === 'file' ? style : undefined}
          aria-hidden="true"
        />
      )}
    </div>
  )
}
