import { Dialog as DialogPrimitive } from '@base-ui/react/dialog'
import { Command, useCommandState } from 'cmdk'
import { type FC, type RefObject, useEffect, useRef, useState } from 'react'
import { useTranslation } from '../../texts/translate'
import { mergeClassNames } from '../class-names'
import { InputGroup, InputGroupAddon } from '../fields/input-group'
import { Glyph } from '../glyph'
import { type PartProps, part } from '../part'
import { DialogPopup } from '../popups/dialog'

/** The label is the name of its field. */
export const CommandMenu: FC<PartProps<typeof Command> & { label: string }> = part(
  Command,
  'command',
  'command',
)
export const CommandMenuGroup = part(Command.Group, 'command-group', 'command-group')
export const CommandMenuEmpty = part(Command.Empty, 'command-empty', 'py-6 text-center')

export const CommandMenuList = ({ className, ...props }: PartProps<typeof Command.List>) => {
  const { t } = useTranslation()
  return (
    <Command.List
      data-slot="command-list"
      label={t('ui.commandMenu.suggestions')}
      className={mergeClassNames('command-list', className)}
      {...props}
    />
  )
}

/** A listbox may only contain options, so the separator is hidden from screen readers. */
export const CommandMenuSeparator = ({ className, ...props }: PartProps<'div'>) => (
  <Command.Separator asChild>
    <div
      data-slot="command-separator"
      role="none"
      className={mergeClassNames('h-px flex-none bg-border', className)}
      {...props}
    />
  </Command.Separator>
)

export function CommandMenuInput({ className, ...props }: PartProps<typeof Command.Input>) {
  const wrapper = useRef<HTMLDivElement>(null)
  useAnnouncedSelection(wrapper)
  return (
    <div ref={wrapper} data-slot="command-input-wrapper" className="p-1 pb-0">
      <InputGroup data-quiet>
        <Command.Input
          data-slot="command-input"
          className={mergeClassNames('field-control', className)}
          {...props}
        />
        <InputGroupAddon>
          <Glyph name="search" size={16} className="opacity-50" />
        </InputGroupAddon>
      </InputGroup>
    </div>
  )
}

/**
 * Sets the field's `aria-activedescendant`, so that screen readers announce what Enter will choose. When cmdk selects
 * the first option by itself, it looks for the element before React has marked it.
 * @workaround cmdk 1.1.1
 */
function useAnnouncedSelection(wrapper: RefObject<HTMLElement | null>): void {
  // rerenders with each change of the selection
  useCommandState(({ value }) => value)
  useEffect(() => {
    const field = wrapper.current?.querySelector('[cmdk-input]')
    const option = field?.closest('[cmdk-root]')?.querySelector('[cmdk-item][aria-selected="true"]')
    if (option) field?.setAttribute('aria-activedescendant', option.id)
    else field?.removeAttribute('aria-activedescendant')
  })
}

export const CommandMenuItem = ({
  className,
  children,
  ...props
}: PartProps<typeof Command.Item>) => (
  <Command.Item
    data-slot="command-item"
    className={mergeClassNames('command-item', className)}
    {...props}
  >
    {children}
    <Glyph name="check" className="command-check" />
  </Command.Item>
)

interface DialogProps extends DialogPrimitive.Root.Props {
  title?: string
  description?: string
  /** Where the focus goes on close; by default to where it was. */
  className?: string
}

export function CommandMenuDialog({
  title,
  description,
  className,
  children,
  ...props
}: DialogProps) {
  const { t } = useTranslation()
  return (
    <DialogPrimitive.Root {...props}>
      {({ payload }) => (
        <DialogPrimitive.Portal>
          <DialogPrimitive.Backdrop className="command-backdrop" />
          <DialogPopup
            data-slot="dialog-content"
            data-keeps-focus=""
            className={mergeClassNames('command-dialog', className)}
          >
            <DialogPrimitive.Title className="sr-only">
              {title ?? t('ui.commandMenu.title')}
            </DialogPrimitive.Title>
            <DialogPrimitive.Description className="sr-only">
              {description ?? t('ui.commandMenu.description')}
            </DialogPrimitive.Description>
            {typeof children === 'function' ? children({ payload }) : children}
          </DialogPopup>
        </DialogPrimitive.Portal>
      )}
    </DialogPrimitive.Root>
  )
}

/**
 * For a menu whose rows may come late: marks the first one, which Enter takes, until the writer goes to another. cmdk
 * would keep the mark on the first row of an older search. `isOutdated` while the rows are still those.
 */
export function useMarkedRow(rows: readonly string[], isOutdated = false) {
  const [marked, setMarked] = useState({ row: '', first: '' })
  const first = rows[0] ?? ''
  const isKept = marked.first === first && rows.includes(marked.row)
  return {
    value: isKept ? marked.row : first,
    onValueChange: (row: string) => setMarked({ row, first: isOutdated ? '' : first }),
  }
}
