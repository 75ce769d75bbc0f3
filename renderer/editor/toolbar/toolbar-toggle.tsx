import type { IconSvgElement } from '@hugeicons/react'
import { KeyboardShortcut } from '@pages/foundation/kit/menus/keyboard-shortcut'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { ToolbarButton } from './editor-toolbar'

type ToolbarToggleProps = {
  readonly editor: Editor
  /** The mark or block that the button toggles and whose state it shows. */
  readonly of: string
  readonly name: string
  readonly icon: IconSvgElement
  readonly shortcut?: string
  readonly disabled?: boolean
  readonly onToggle: () => void
}

export function ToolbarToggle({
  editor,
  of,
  name,
  icon,
  shortcut,
  disabled,
  onToggle,
}: ToolbarToggleProps) {
  const isActive = useEditorState({ editor, selector: ({ editor }) => editor.isActive(of) })
  const tooltip = shortcut ? (
    <>
      {name} <KeyboardShortcut>{shortcut}</KeyboardShortcut>
    </>
  ) : (
    name
  )
  return (
    <ToolbarButton
      icon={icon}
      tooltip={tooltip}
      aria-label={name}
      aria-pressed={isActive}
      disabled={disabled}
      onClick={onToggle}
    />
  )
}
