import { type ReactNode, Suspense, useLayoutEffect } from 'react'
import { typeMeanwhile } from './typed-ahead'

/** A Suspense boundary for a dialog that loads on demand. What is typed meanwhile goes to its first field. */
export const DialogSuspense = ({ children }: { readonly children: ReactNode }) => (
  <Suspense fallback={<Waiting />}>{children}</Suspense>
)

function Waiting() {
  useLayoutEffect(() => void typeMeanwhile(() => {}), [])
  return null
}
