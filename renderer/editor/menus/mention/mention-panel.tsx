import ArrowLeft02Icon from '@hugeicons/core-free-icons/ArrowLeft02Icon'
import { IconListItem } from '@pages/foundation/icons/icon-list-item'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Input } from '@pages/foundation/kit/fields/input'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { isInTable } from '@tiptap/pm/tables'
import {
  type AriaAttributes,
  Fragment,
  type ReactNode,
  useEffect,
  useId,
  useRef,
  useState,
} from 'react'
import { press } from '../../host/keys'
import { cycled, isComposingKey } from '../../suggestions/inline-suggestion'
import { takesRow, useActiveDescendant, useMenuKeys } from '../typed-session'
import { useKeyInText } from '../use-key-in-text'
import { closeMentionPicker, isMentionPickerOpen } from './mention-trigger'

export type MentionRow = {
  readonly key: string | number
  readonly label: ReactNode
  readonly icon?: ReactNode
  readonly hint?: ReactNode
  /** Shown above the first of the rows that share it. */
  readonly section?: string
  readonly disabled?: boolean
  readonly onSelect: () => void
}

type Field = {
  readonly value: string
  readonly placeholder: string
  readonly onChange: (value: string) => void
  /** Enter, where the panel has no rows. */
  readonly onSubmit?: () => void
}

type Props = {
  readonly editor: Editor
  readonly title?: string
  readonly rows?: readonly MentionRow[]
  readonly initialIndex?: number
  /** Enter and Tab take a row only after it was selected by arrow key or pointer. */
  readonly isOnRequest?: boolean
  /** The rows are results of an earlier query; Enter and Tab wait for the new ones. */
  readonly isOutdated?: boolean
  readonly field?: Field
  readonly note?: string | false
  readonly onBack?: () => void
}

/** One step of the mention picker. It handles keys from the text and from its own field. */
export function MentionPanel(props: Props) {
  const { editor, title, rows = [], isOnRequest, isOutdated, field, note } = props
  const { t } = useTranslation()
  const listId = useId()
  const [activeIndex, setActiveIndex] = useState(props.initialIndex)
  const [waitingKey, setWaitingKey] = useState<string>()
  const active = rows[activeIndex ?? -1] ?? (isOnRequest ? undefined : rows[0])
  const idOf = ({ key }: MentionRow) => `${listId}-${key}`

  /** Returns false if there is nothing to choose; Enter then goes to the text. */
  const choose = () => {
    if (!active && !field) return false
    if (!active) field?.onSubmit?.()
    else if (!active.disabled) active.onSelect()
    return true
  }
  /** In a table, the Tab that has written a name leads on to the next cell, as in a spreadsheet. */
  const goesOnByTab = ({ key }: KeyboardEvent) =>
    key === 'Tab' && isInTable(editor.state) && !isMentionPickerOpen(editor)
  const endWaiting = (key: string) => {
    setWaitingKey(undefined)
    if (!isOutdated && choose()) return
    closeMentionPicker(editor)
    press(editor, key)
  }
  const goBack = () => {
    // before the field is removed, or the focus would be lost
    editor.view.focus()
    props.onBack?.()
  }
  const leaveField = () => {
    // the field holds text that is not a search
    if (!field || active || !isMentionPickerOpen(editor)) return
    writeOn(editor, field.value)
    field.onChange('')
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (waitingKey && event.key.length === 1) endWaiting(waitingKey)
    if (isComposingKey(editor.view, event)) return false
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step && rows.length > 0)
      setActiveIndex(cycled(active ? rows.indexOf(active) : -1, step, rows.length))
    else if (event.key === 'Escape' && props.onBack) goBack()
    else if (event.key === 'Escape') closeMentionPicker(editor)
    else if (!takesRow(event)) return false
    else if (!isOutdated) return choose() && !goesOnByTab(event)
    else setWaitingKey(event.key)
    return true
  }
  useMenuKeys(editor.storage.mentionTrigger, onKeyDown)
  // Tiptap would close the whole picker, and the event would also close the popover around a note
  useKeyInText(editor, 'Escape', () => onKeyDown(new KeyboardEvent('keydown', { key: 'Escape' })))
  // Orca says nothing of a new row while the focus is still on one that is gone
  useActiveDescendant(editor, listId, active && !isOutdated ? idOf(active) : undefined)
  useEffect(() => {
    if (waitingKey && !isOutdated) endWaiting(waitingKey)
  })

  return (
    <>
      {title && (
        <h3 className="flex items-center gap-1 p-1 font-semibold">
          <Button variant="ghost" size="iconXs" aria-label={t('common.back')} onClick={goBack}>
            <LineIcon icon={ArrowLeft02Icon} size={14} />
          </Button>
          <span className="truncate">{title}</span>
        </h3>
      )}
      {field && (
        <div className="p-1">
          <StepField
            field={field}
            // screen readers follow the focused field, not the text
            list={
              props.rows && {
                role: 'combobox',
                'aria-expanded': rows.length > 0,
                'aria-controls': listId,
                'aria-activedescendant': active && idOf(active),
              }
            }
            onChange={value => {
              setActiveIndex(0)
              field.onChange(value)
            }}
            onKeyDown={onKeyDown}
            onLeave={leaveField}
          />
        </div>
      )}
      <div
        id={listId}
        role="listbox"
        aria-label={title ?? t('common.concepts')}
        hidden={rows.length === 0}
      >
        {rows.map((row, index) => (
          <Fragment key={row.key}>
            {row.section && row.section !== rows[index - 1]?.section && (
              <p className="menu-label" aria-hidden="true">
                {row.section}
              </p>
            )}
            <IconListItem
              id={idOf(row)}
              role="option"
              tabIndex={-1}
              aria-selected={row === active}
              active={row === active}
              disabled={row.disabled}
              icon={row.icon}
              trailing={
                <span className="max-w-36 truncate text-xs text-muted-foreground">{row.hint}</span>
              }
              // the last row also scrolls to the line below it, which may say that typing finds more
              className="scroll-mt-7 scroll-mb-1 last:scroll-mb-11"
              onPointerMove={() => setActiveIndex(index)}
              onClick={row.onSelect}
            >
              {row.label}
            </IconListItem>
          </Fragment>
        ))}
      </div>
      {note && <p className="px-2 py-1 text-xs text-muted-foreground">{note}</p>}
    </>
  )
}

type StepFieldProps = {
  readonly field: Field
  /** ARIA attributes that connect the field with its rows. */
  readonly list: (AriaAttributes & { readonly role: 'combobox' }) | undefined
  readonly onChange: (value: string) => void
  readonly onKeyDown: (event: KeyboardEvent) => boolean
  readonly onLeave: () => void
}

function StepField({ field, list, onChange, onKeyDown, onLeave }: StepFieldProps) {
  const input = useRef<HTMLInputElement>(null)
  useEffect(() => {
    // on pointerdown, so that the text is inserted before ProseMirror computes the position of the click
    const leave = ({ target }: PointerEvent) => {
      if (!(target as Element).closest('[data-suggestion-popup]')) input.current?.blur()
    }
    addEventListener('pointerdown', leave, true)
    return () => removeEventListener('pointerdown', leave, true)
  }, [])
  return (
    <Input
      ref={input}
      autoFocus
      value={field.value}
      placeholder={field.placeholder}
      aria-label={field.placeholder}
      {...list}
      onChange={({ target }) => onChange(target.value)}
      onKeyDown={event => {
        // Tab leads out of a field
        if (event.key === 'Tab' || !onKeyDown(event.nativeEvent)) return
        event.preventDefault()
        event.stopPropagation()
      }}
      onBlur={({ relatedTarget }) => {
        // not when the window loses the focus, nor when the typing buffer gets it
        if (document.hasFocus() && !relatedTarget?.matches('[data-typed-ahead]')) onLeave()
      }}
    />
  )
}

/** Inserts text at the caret, with a space before it if needed. */
function writeOn({ view }: Editor, words: string): void {
  if (!words.trim()) return
  const { tr, selection } = view.state
  const isApart = /^\s/.test(words) || /\s$/.test(selection.$from.nodeBefore?.text ?? ' ')
  view.dispatch(tr.insertText(isApart ? words : ` ${words}`))
}
