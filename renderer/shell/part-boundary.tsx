import { ErrorBoundary } from '@pages/foundation/kit/error-boundary'
import { LoadFailure } from '@pages/workspace/load-failure'
import { useTypingGivenBack } from '@pages/workspace/use-typing-given-back'
import type { ReactNode } from 'react'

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
        {path && <GivesTypingBack path={path} />}
        <LoadFailure error={error} onRetry={tryAgain} />
      </>
    )}
  >
    {children}
  </ErrorBoundary>
)

function GivesTypingBack({ path }: { readonly path: string }) {
  useTypingGivenBack(path)
  return null
}
