import { ErrorBoundary } from '@pages/foundation/kit/error-boundary'
import { LoadFailure } from '@pages/workspace/load-failure'
import type { ReactNode } from 'react'

type PartBoundaryProps = { readonly children: ReactNode; readonly resetKey?: string }

/** When one part of the window fails, the writer goes on in the others. */
export const PartBoundary = ({ children, resetKey }: PartBoundaryProps) => (
  <ErrorBoundary
    resetKey={resetKey}
    fallback={(tryAgain, error) => <LoadFailure error={error} onRetry={tryAgain} />}
  >
    {children}
  </ErrorBoundary>
)
