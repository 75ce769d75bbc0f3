import { Glyph } from '@pages/foundation/kit/glyph'
import type { ElementType, ReactNode } from 'react'
import { ToolbarButton } from './editor-toolbar'

type SplitButtonProps = {
  /** The button for the default action. */
  readonly children: ReactNode
  readonly menuName: string
  readonly menuTrigger: ElementType
  readonly isActive?: boolean
}

/** A button for the default action, with a menu of alternatives beside it. */
export const SplitButton = ({ children, menuName, menuTrigger, isActive }: SplitButtonProps) => (
  <span className="editor-toolbar-split" data-active={isActive || undefined}>
    {children}
    <ToolbarButton
      opens={menuTrigger}
      tooltip={menuName}
      aria-label={menuName}
      className="editor-toolbar-chevron"
    >
      <Glyph name="chevronDown" size={10} />
    </ToolbarButton>
  </span>
)
