import { ErrorBoundary } from '@pages/foundation/kit/loading/error-boundary'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { deactivateTypingBuffers } from '@pages/workspace/typing/typed-ahead'
import { type ReactNode, useEffect } from 'react'

type PartBoundaryProps = {
  readonly children: ReactNode
  /** The path of a page; another one is rendered again. */
  readonly path?: string
}

/** An error boundary for one part of the window, so that the others stay usable. */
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

/** Keeps what was typed for a text that can't be loaded until it can. */
function TextToRetry() {
  useEffect(deactivateTypingBuffers, [])
  return null
}
