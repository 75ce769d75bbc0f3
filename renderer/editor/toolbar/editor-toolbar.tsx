import { Toolbar } from '@base-ui/react/toolbar'
import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button, type ButtonProps } from '@pages/foundation/kit/button'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { type ElementType, type KeyboardEvent, type ReactNode, useEffect, useRef } from 'react'
import { isCode } from './is-code'
import './toolbar.css'

/** The index of the control that the key focuses. */
const END_KEYS: Readonly<Record<string, number>> = { Home: 0, End: -1 }

type EditorToolbarProps = {
  readonly editor: Editor
  readonly label: string
  readonly children: ReactNode
}

/** A toolbar for the text. Arrow keys, Home and End move between its controls, and Escape focuses the text. */
export function EditorToolbar({ editor, label, children }: EditorToolbarProps) {
  const bar = useRef<HTMLDivElement>(null)
  useToolbarKey(editor, bar)
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    // React also bubbles up the keys of an open menu
    if (!event.currentTarget.contains(event.target as Node)) return
    if (event.key === 'Escape') {
      event.stopPropagation()
      editor.commands.focus()
    }
    const end = END_KEYS[event.key]
    if (end === undefined) return
    event.preventDefault()
    Array.from(event.currentTarget.querySelectorAll('button')).at(end)?.focus()
  }
  return (
    <Toolbar.Root
      ref={bar}
      aria-label={label}
      className="editor-toolbar"
      data-keeps-focus=""
      onKeyDown={onKeyDown}
    >
      {children}
    </Toolbar.Root>
  )
}

/** Alt+F10 focuses the toolbar of the text; of two toolbars, the one that was mounted last. */
function useToolbarKey(editor: Editor, bar: { readonly current: HTMLElement | null }): void {
  useEffect(() => {
    const text = editor.view.dom
    const enter = (event: globalThis.KeyboardEvent) => {
      if (event.key !== 'F10' || !event.altKey) return
      event.preventDefault()
      // Base UI disables the tab stops in a popup without focus
      bar.current
        ?.querySelector<HTMLElement>('button:is([tabindex="0"], [data-tabindex="0"])')
        ?.focus()
    }
    text.addEventListener('keydown', enter)
    return () => text.removeEventListener('keydown', enter)
  }, [editor, bar])
}

type FormattingGroupProps = {
  readonly editor: Editor
  /** Words can also be code within a paragraph. The summary of a fold keeps its own lines. */
  readonly of: 'words' | 'lines' | 'blocks'
  readonly children: ReactNode
}

/** Controls that are disabled where they have no effect, as in code. */
export function FormattingGroup({ editor, of, children }: FormattingGroupProps) {
  const disabled = useEditorState({
    editor,
    selector: ({ editor }) =>
      of === 'words'
        ? isCode(editor)
        : editor.isActive('codeBlock') || (of === 'lines' && editor.isActive('detailsSummary')),
  })
  return (
    <Toolbar.Group disabled={disabled} className="contents">
      {children}
    </Toolbar.Group>
  )
}

type ToolbarButtonProps = Omit<ButtonProps, 'variant' | 'ref'> & {
  readonly icon?: IconSvgElement
  /** The trigger of the popup that this button opens. */
  readonly opens?: ElementType
}

export function ToolbarButton({
  icon,
  opens: Trigger,
  size = 'iconSm',
  tooltip,
  className,
  children,
  ...props
}: ToolbarButtonProps) {
  const button = <Button variant="ghost" focusableWhenDisabled {...{ size, tooltip, className }} />
  return (
    <Toolbar.Button {...props} render={Trigger ? <Trigger render={button} /> : button}>
      {icon && <LineIcon icon={icon} />}
      {children}
    </Toolbar.Button>
  )
}

export const ToolbarLine = () => <Toolbar.Separator className="editor-toolbar-line" />
