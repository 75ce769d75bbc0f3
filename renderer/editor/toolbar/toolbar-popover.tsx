import type { IconSvgElement } from '@hugeicons/react'
import { Glyph } from '@pages/foundation/kit/glyph'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popover'
import type { Editor } from '@tiptap/core'
import { type KeyboardEvent, type ReactNode, useState } from 'react'
import { ToolbarButton } from './editor-toolbar'

type ToolbarPopoverProps = {
  readonly editor: Editor
  /** What it is for: the button's tooltip, and its name for a screen reader. */
  readonly name: string
  readonly icon?: IconSvgElement
  /** The current choice in words, where the button shows one. */
  readonly value?: ReactNode
  readonly className?: string
  readonly children: (close: () => void) => ReactNode
}

/**
 * A button that opens a list of choices. The caret stays in the text, so that the writer sees what a
 * choice would change; who comes by keyboard is led into the list, and back to the text after it.
 */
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
      <ToolbarButton
        opens={PopoverTrigger}
        icon={icon}
        size={value === undefined ? 'iconSm' : 'sm'}
        tooltip={name}
        aria-label={value === undefined ? name : undefined}
        className={value === undefined ? undefined : 'editor-toolbar-value'}
      >
        {value !== undefined && (
          <>
            <span className="sr-only">{name}: </span>
            <span className="truncate">{value}</span>
            <Glyph name="chevronDown" size={12} className="opacity-60" />
          </>
        )}
      </ToolbarButton>
      <PopoverContent
        variant="editor"
        align="start"
        hideWhenDetached
        aria-label={name}
        initialFocus={openedBy => openedBy === 'keyboard'}
        finalFocus={() => editor.view.dom}
        className={className}
        onKeyDown={walkThroughList}
      >
        {children(() => setOpen(false))}
      </PopoverContent>
    </Popover>
  )
}

const steps: Readonly<Record<string, (at: number, count: number) => number>> = {
  ArrowDown: (at, count) => (at + 1) % count,
  ArrowUp: (at, count) => (at - 1 + count) % count,
  Home: () => 0,
  End: (_, count) => count - 1,
}

/** A list of buttons is walked through as a menu is. */
export function walkThroughList(event: KeyboardEvent<HTMLElement>): void {
  const step = steps[event.key]
  const isTyping = (event.target as Element).matches('input, textarea')
  if (!step || isTyping) return
  const buttons = [...event.currentTarget.querySelectorAll<HTMLElement>('button:enabled')]
  if (buttons.length === 0) return
  event.preventDefault()
  event.stopPropagation()
  const at = buttons.indexOf(event.target as HTMLElement)
  buttons[step(at, buttons.length)]?.focus()
}
