import { ErrorBoundary } from '@pages/foundation/kit/loading/error-boundary'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { deactivateTypingBuffers } from '@pages/workspace/typing/typed-ahead'
import { type ReactNode, useEffect } from 'react'

type PartBoundaryProps = {
  readonly children: ReactNode
  /** Of a page. Another one deserves another try. */
  readonly path?: string
}

/** When one part of the window fails, the writer goes on in the others. */
export const PartBoundary = ({ children, path }: PartBoundaryProps) => (
  <ErrorBoundary
    resetKey={path}
    fallback={(tryAgain, error) => (
      <>
        {path && <TextToRetry />}
        <LoadFailure error={error} onRetry={tryAgain} />
      </>
    )}
  >
    {children}
  </ErrorBoundary>
)

/** What was typed for a text that cannot be read waits until it can. */
function TextToRetry() {
  useEffect(deactivateTypingBuffers, [])
  return null
}
