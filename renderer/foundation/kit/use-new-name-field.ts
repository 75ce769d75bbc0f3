import { type RefObject, useEffect, useRef } from 'react'

/** For the name of something that was just added: it has a name already, and the writer types over it. */
export function useNewNameField(isNew: boolean): RefObject<HTMLInputElement | null> {
  const field = useRef<HTMLInputElement>(null)
  useEffect(() => {
    // by now the writer may be in another field
    if (!isNew || document.activeElement?.matches('input, textarea, [contenteditable]')) return
    field.current?.focus()
    field.current?.select()
  }, [isNew])
  return field
}
