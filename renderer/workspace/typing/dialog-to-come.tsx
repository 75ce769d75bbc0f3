import { type ReactNode, Suspense, useLayoutEffect } from 'react'
import { holdTyping } from './typed-ahead'

/** Around a dialog that loads on demand. Its first field has what was typed until then. */
export const DialogToCome = ({ children }: { readonly children: ReactNode }) => (
  <Suspense fallback={<Waiting />}>{children}</Suspense>
)

function Waiting() {
  useLayoutEffect(() => holdTyping(), [])
  return null
}
