import { InlineEditInput } from '@pages/workspace/inline-edit-input'
import { type KeyboardEvent, useRef } from 'react'
import { attempt } from '../report-failure'

type RowNameFieldProps = {
  readonly name: string
  readonly label: string
  readonly onRename: (name: string) => Promise<unknown>
  readonly onClose: () => void
}

/** A row's name while it is edited in its place. A name that could not be stored stays to be corrected. */
export function RowNameField({ name, label, onRename, onClose }: RowNameFieldProps) {
  const isCancelled = useRef(false)
  const save = async (typed: string) => {
    const next = typed.trim()
    if (isCancelled.current || !next || next === name) return onClose()
    if (await attempt(() => onRename(next))) onClose()
  }
  const onKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    event.stopPropagation()
    if (event.nativeEvent.isComposing || (event.key !== 'Escape' && event.key !== 'Enter')) return
    event.preventDefault()
    isCancelled.current = event.key === 'Escape'
    // the field saves when it is left, and the keys go on in the tree
    event.currentTarget.closest<HTMLElement>('[role="treeitem"]')?.focus()
  }
  return (
    <InlineEditInput
      className="row-name-field"
      aria-label={label}
      autoFocus
      value={name}
      onSave={save}
      onFocus={event => event.currentTarget.select()}
      onKeyDown={onKeyDown}
      // text is marked with the pointer, not dragged away with its row
      onPointerDown={event => event.stopPropagation()}
    />
  )
}
