import type { IconSvgElement } from '@hugeicons/react'
import { Glyph } from '@pages/foundation/kit/glyph'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popover'
import type { Editor } from '@tiptap/core'
import { type ComponentProps, type KeyboardEvent, type ReactNode, useState } from 'react'
import { ToolbarButton } from './editor-toolbar'

type ToolbarPopoverProps = {
  readonly editor: Editor
  /** What it is for: the button's tooltip, and its name for a screen reader. */
  readonly name: string
  readonly icon?: IconSvgElement
  /** The current choice in words, where the button shows one. */
  readonly value?: string
  readonly className?: string
  readonly children: (close: () => void) => ReactNode
}

/** A button that opens a list of choices. */
export function ToolbarPopover({
  editor,
  name,
  icon,
  value,
  className,
  children,
}: ToolbarPopoverProps) {
  const [isOpen, setOpen] = useState(false)
  return (
    <Popover open={isOpen} onOpenChange={setOpen}>
      {value === undefined ? (
        <ToolbarButton opens={PopoverTrigger} icon={icon} tooltip={name} />
      ) : (
        <ToolbarButton
          opens={PopoverTrigger}
          size="sm"
          tooltip={name}
          aria-label={`${name}: ${value}`}
          className="editor-toolbar-value"
        >
          <span className="truncate">{value}</span>
          <Glyph name="chevronDown" size={12} className="opacity-60" />
        </ToolbarButton>
      )}
      <ToolbarPopoverContent editor={editor} aria-label={name} className={className}>
        {children(() => setOpen(false))}
      </ToolbarPopoverContent>
    </Popover>
  )
}

/** The bar ends a little below its buttons. */
export const BELOW_TOOLBAR = 8

type ContentProps = ComponentProps<typeof PopoverContent> & { readonly editor: Editor }

/**
 * The caret stays in the text, so that the writer sees what a choice would change; who comes by keyboard
 * is led into the list, and back to the text after it.
 */
export const ToolbarPopoverContent = ({ editor, ...props }: ContentProps) => (
  <PopoverContent
    variant="editor"
    align="start"
    sideOffset={BELOW_TOOLBAR}
    hideWhenDetached
    initialFocus={openedBy => openedBy === 'keyboard'}
    finalFocus={() => editor.view.dom}
    onKeyDown={walkThroughList}
    {...props}
  />
)

const steps: Readonly<Record<string, (at: number, count: number) => number>> = {
  ArrowDown: (at, count) => (at + 1) % count,
  ArrowUp: (at, count) => (at - 1 + count) % count,
  Home: () => 0,
  End: (_, count) => count - 1,
}

/** The arrow keys walk through a list of buttons as they do through a menu. */
function walkThroughList(event: KeyboardEvent<HTMLElement>): void {
  const step = steps[event.key]
  if (!step || !(event.target instanceof HTMLButtonElement)) return
  const buttons = [...event.currentTarget.querySelectorAll<HTMLElement>('button:enabled')]
  event.preventDefault()
  event.stopPropagation()
  buttons[step(buttons.indexOf(event.target), buttons.length)]?.focus()
}
