import { Button } from '@pages/foundation/kit/button'
import { ErrorBoundary } from '@pages/foundation/kit/error-boundary'
import type { ReactNode } from 'react'

type Props = { readonly children: ReactNode; readonly resetKey?: unknown }

/** Shows a message with a retry button when the editor throws while rendering. */
export const EditorErrorBoundary = ({ children, resetKey }: Props) => (
  <ErrorBoundary resetKey={resetKey} fallback={tryAgain => <BrokenEditor onRetry={tryAgain} />}>
    {children}
  </ErrorBoundary>
)

const BrokenEditor = ({ onRetry }: { readonly onRetry: () => void }) => (
  <section role="alert" className="grid max-w-prose justify-items-start gap-2 p-8 text-base">
    <h2 className="font-serif text-lg">This editor couldn’t be loaded.</h2>
    <p>
      Your workspace is still available. Try reopening the editor; if this keeps happening, use
      version history to recover this document.
    </p>
    <Button variant="secondary" onClick={onRetry}>
      Try again
    </Button>
  </section>
)
