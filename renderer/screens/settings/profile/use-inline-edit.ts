import { useSaveOnLeave } from '@pages/foundation/saves/use-save-on-close'
import { leaveName } from '@pages/workspace/names/inline-edit-input'
import { type ChangeEvent, type KeyboardEvent, useRef, useState } from 'react'

type Field = HTMLInputElement | HTMLTextAreaElement

/**
 * Props for a field that saves when it is left. Escape discards the draft; when `onCommit` rejects, the
 * draft stays in the field.
 */
export function useInlineEdit(
  savedValue: string,
  submitKey: 'enter' | 'mod-enter',
  onCommit: (draft: string) => unknown,
) {
  const [draft, setDraft] = useState<string | null>(null)
  // A ref, since Escape blurs the field before React has rendered the cleared draft.
  const unsent = useRef<string | null>(null)

  async function commit() {
    const text = unsent.current
    if (text === null) return true
    unsent.current = null
    try {
      await onCommit(text)
      if (unsent.current === null) setDraft(null)
      return true
    } catch {
      unsent.current ??= text
      return false
    }
  }

  useSaveOnLeave(commit)

  return {
    value: draft ?? savedValue,
    onBlur: commit,
    onChange: (event: ChangeEvent<Field>) => {
      unsent.current = event.target.value
      setDraft(event.target.value)
    },
    onKeyDown: (event: KeyboardEvent<Field>) => {
      if (event.nativeEvent.isComposing) return
      const submits = submitKey === 'enter' || event.metaKey || event.ctrlKey
      if (event.key === 'Escape') {
        unsent.current = null
        setDraft(null)
      } else if (event.key !== 'Enter' || !submits) return
      event.preventDefault()
      leaveName(event.currentTarget)
    },
  }
}
