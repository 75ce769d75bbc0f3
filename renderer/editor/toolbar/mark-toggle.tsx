import type { IconSvgElement } from '@hugeicons/react'
import { formatShortcut } from '@pages/foundation/format/shortcuts'
import { KeyboardShortcut } from '@pages/foundation/kit/keyboard-shortcut'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { ToolbarButton } from './editor-toolbar'
import { menuAction } from './menu-action'

type MarkToggleProps = {
  readonly editor: Editor
  readonly mark: string
  readonly name: string
  readonly icon: IconSvgElement
  /** The letter that does the same together with the system's command key. */
  readonly shortcutKey?: string
}

export function MarkToggle({ editor, mark, name, icon, shortcutKey }: MarkToggleProps) {
  const isActive = useEditorState({ editor, selector: ({ editor }) => editor.isActive(mark) })
  return (
    <ToolbarButton
      icon={icon}
      aria-label={name}
      aria-pressed={isActive}
      tooltip={
        <>
          {name}
          {shortcutKey && <KeyboardShortcut>{formatShortcut(shortcutKey)}</KeyboardShortcut>}
        </>
      }
      onClick={() => menuAction(editor).toggleMark(mark).run()}
    />
  )
}
