import { type ReactNode, Suspense, useLayoutEffect } from 'react'
import { takeTypedName } from './new-name-field'
import { holdTyping } from './typed-ahead'

/** Around a dialog that loads on demand: the first field that it gives the focus to has what was typed until then. */
export const FieldToCome = ({ children }: { readonly children: ReactNode }) => (
  <Suspense fallback={<TypingHeld />}>{children}</Suspense>
)

function TypingHeld() {
  useLayoutEffect(() => {
    holdTyping()
    window.addEventListener('focusin', handOver)
  }, [])
  return null
}

function handOver({ target }: FocusEvent) {
  // the menu that asked for the dialog may have a field too, and is still closing
  if (!(target instanceof HTMLInputElement) || target.closest('.menu')) return
  window.removeEventListener('focusin', handOver)
  // a name that was begun before goes on
  takeTypedName(target, target.value.length)
}
