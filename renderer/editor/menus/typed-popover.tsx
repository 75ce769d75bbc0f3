import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { Popover, PopoverContent } from '@pages/foundation/kit/popups/popover'
import type { Editor } from '@tiptap/core'
import { type ComponentProps, type ReactNode, useMemo, useSyncExternalStore } from 'react'
import type { TypedCommand, TypedSession } from './typed-session'

type Props = Pick<ComponentProps<typeof Popover>, 'onOpenChange'> & {
  readonly editor: Editor
  readonly session: TypedSession
  readonly label: string
  readonly className: string
  readonly children: (typed: TypedCommand) => ReactNode
}

/** Opens below what is typed from a trigger character on. The caret stays in the text. */
export function TypedPopover({ editor, session, label, className, children, ...props }: Props) {
  const typed = useSyncExternalStore(session.subscribe, session.get)
  const anchor = useMemo(
    () => typed && { contextElement: editor.view.dom, getBoundingClientRect: typed.getRect },
    [editor, typed],
  )
  return (
    <Popover open={typed !== null} {...props}>
      <PopoverContent
        aria-label={label}
        variant="editor"
        align="start"
        sideOffset={10}
        anchor={anchor}
        initialFocus={false}
        data-suggestion-popup=""
        className={mergeClassNames(
          'max-h-[min(360px,var(--available-height))] overscroll-contain',
          className,
        )}
        data-keeps-focus=""
      >
        {typed && children(typed)}
      </PopoverContent>
    </Popover>
  )
}
