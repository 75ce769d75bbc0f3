import ComputerIcon from '@hugeicons/core-free-icons/ComputerIcon'
import GitBranchIcon from '@hugeicons/core-free-icons/GitBranchIcon'
import WorkHistoryIcon from '@hugeicons/core-free-icons/WorkHistoryIcon'
import type { IconSvgElement } from '@hugeicons/react'
import type { DocumentBranch } from '@pages/foundation/data/documents/document-branches'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import {
  type SidebarTone,
  useSidebarToneBackground,
} from '@pages/foundation/kit/sidebar/sidebar-tone'
import { useThemeTokenValue } from '@pages/foundation/kit/watch/theme-changes'
import { cssColorToHex, readableSidebarColor } from '@pages/foundation/themes/page-colors'
import type { CSSProperties, SyntheticEvent } from 'react'

/** The text that was the document before another branch took its place. */
export const FORMER_PRIMARY_BRANCH_ICON = WorkHistoryIcon

export const getDocumentBranchIcon = ({
  importedFromDevice,
}: Partial<Pick<DocumentBranch, 'importedFromDevice'>>): IconSvgElement =>
  importedFromDevice ? ComputerIcon : GitBranchIcon

type BranchIconProps = {
  readonly tone?: SidebarTone
  readonly size?: number
  readonly icon?: IconSvgElement
  /** Makes the icon a button that explains itself. */
  readonly explanation?: { readonly title: string; readonly description: string }
}

export function BranchIcon({
  tone = 'default',
  size = 14,
  icon = GitBranchIcon,
  explanation,
}: BranchIconProps) {
  const style = useBranchColors(tone)
  const drawing = <LineIcon icon={icon} size={size} />
  if (!explanation) {
    return (
      <span className="branch-icon" style={style}>
        {drawing}
      </span>
    )
  }
  return (
    <Popover>
      <PopoverTrigger
        type="button"
        className="branch-icon"
        style={style}
        aria-label={explanation.title}
        onClick={keepFromRow}
        onPointerDown={keepFromRow}
        onKeyDown={keepFromRow}
      >
        {drawing}
      </PopoverTrigger>
      <PopoverContent
        side="right"
        align="center"
        sideOffset={8}
        aria-label={explanation.title}
        className="w-64 p-3"
      >
        <p className="font-semibold">{explanation.title}</p>
        <p className="text-muted-foreground">{explanation.description}</p>
      </PopoverContent>
    </Popover>
  )
}

const keepFromRow = (event: SyntheticEvent) => event.stopPropagation()

function useBranchColors(tone: SidebarTone): CSSProperties {
  const color = cssColorToHex(useThemeTokenValue('colour-1'))
  const sidebarBackground = useSidebarToneBackground(tone)
  const accent = tone === 'default' ? 'sidebar-accent' : 'secondary-sidebar-accent'
  const backgroundOverlay = useThemeTokenValue(accent)
  return {
    '--branch-color': readableSidebarColor(color, { sidebarBackground }),
    '--branch-accent-color': readableSidebarColor(color, { sidebarBackground, backgroundOverlay }),
  } as CSSProperties
}
