import type { IconSvgElement } from '@hugeicons/react'
import { Glyph } from '@pages/foundation/kit/glyph'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import type { Editor } from '@tiptap/core'
import {
  type ComponentProps,
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useState,
} from 'react'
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
  useCloseOnTyping(editor, isOpen, () => setOpen(false))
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

/** The distance between the buttons and the bottom of the toolbar. */
export const BELOW_TOOLBAR = 8

type ContentProps = ComponentProps<typeof PopoverContent> & { readonly editor: Editor }

/**
 * A popover that leaves the focus in the text, so that the caret shows what a choice would change. It takes the focus
 * if it was opened by keyboard, and also if text is selected: a typed size would otherwise replace that. On close the
 * focus returns to the text.
 */
export function ToolbarPopoverContent({ editor, ...props }: ContentProps) {
  const [popup, setPopup] = useState<HTMLElement | null>(null)
  useEffect(() => {
    // in the next frame the list is positioned
    const frame = requestAnimationFrame(() => chosenIn(popup)?.scrollIntoView({ block: 'nearest' }))
    return () => cancelAnimationFrame(frame)
  }, [popup])
  return (
    <PopoverContent
      ref={setPopup}
      variant="editor"
      align="start"
      sideOffset={BELOW_TOOLBAR}
      hideWhenDetached
      initialFocus={openedBy =>
        (openedBy === 'keyboard' || !editor.state.selection.empty) && (chosenIn(popup) ?? true)
      }
      // after a click the focus returns to the text, unless a field was clicked: its words would go there
      onClick={({ detail, target }) =>
        detail > 0 && !(target instanceof HTMLInputElement) && editor.view.focus()
      }
      onKeyDown={walkThroughList}
      {...props}
    />
  )
}

const chosenIn = (popup: HTMLElement | null) =>
  popup?.querySelector<HTMLElement>('[aria-pressed="true"]:enabled')

const NOT_TYPING: readonly string[] = ['Escape', 'Shift', 'Control', 'Alt', 'Meta']

/** Closes a list when the writer types in the text, which still has the focus. */
export function useCloseOnTyping(editor: Editor, isOpen: boolean, close: () => void): void {
  const onKeyDown = useEffectEvent(({ key }: globalThis.KeyboardEvent) => {
    if (!NOT_TYPING.includes(key)) close()
  })
  useEffect(() => {
    if (!isOpen) return
    const text = editor.view.dom
    text.addEventListener('keydown', onKeyDown)
    return () => text.removeEventListener('keydown', onKeyDown)
  }, [editor, isOpen])
}

const steps: Readonly<Record<string, (at: number, count: number) => number>> = {
  ArrowDown: (at, count) => (at + 1) % count,
  ArrowRight: (at, count) => (at + 1) % count,
  ArrowUp: (at, count) => (at - 1 + count) % count,
  ArrowLeft: (at, count) => (at - 1 + count) % count,
  Home: () => 0,
  End: (_, count) => count - 1,
}

/** Arrow keys move between buttons as in a menu; up and down stay in the column. */
function walkThroughList(event: KeyboardEvent<HTMLElement>): void {
  const { key, target, currentTarget: popup } = event
  const step = steps[key]
  if (!step || !(target instanceof HTMLButtonElement) || !popup.contains(target)) return
  const isVertical = key === 'ArrowDown' || key === 'ArrowUp'
  const buttons = [...popup.querySelectorAll<HTMLElement>('button:enabled')].filter(
    ({ offsetLeft }) => !isVertical || Math.abs(offsetLeft - target.offsetLeft) < 2,
  )
  event.preventDefault()
  event.stopPropagation()
  buttons[step(buttons.indexOf(target), buttons.length)]?.focus()
}
