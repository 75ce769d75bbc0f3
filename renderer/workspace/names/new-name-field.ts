import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { isWritingElsewhere, leaveTypedName } from '../typing/typed-ahead'

/** For the name of something that was just added: it has a name already, and the writer types over it. */
export function useNewNameField(isNew: boolean): RefObject<HTMLInputElement | null> {
  const field = useRef<HTMLInputElement>(null)
  const takeFocus = useEffectEvent(() => {
    const input = field.current
    if (!input) return
    // Selected first: what was typed ahead comes with the focus, and its Enter may lead on from here. `select()`
    // takes the focus by itself, and the next line would take it back.
    input.setSelectionRange(0, input.value.length)
    // by now the writer may have gone on in another field or text
    if (isWritingElsewhere()) leaveTypedName(input)
    else input.focus()
  })
  useEffect(() => {
    if (isNew) takeFocus()
  }, [isNew])
  return field
}
