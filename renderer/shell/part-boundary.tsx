import { Button } from '@pages/foundation/kit/button'
import { ErrorBoundary } from '@pages/foundation/kit/error-boundary'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'

type PartBoundaryProps = { readonly children: ReactNode; readonly resetKey?: string }

/** When one part of the window fails, the writer goes on in the others. */
export const PartBoundary = ({ children, resetKey }: PartBoundaryProps) => (
  <ErrorBoundary resetKey={resetKey} fallback={tryAgain => <FailedPart onRetry={tryAgain} />}>
    {children}
  </ErrorBoundary>
)

function FailedPart({ onRetry }: { readonly onRetry: () => void }) {
  const { t } = useTranslation()
  return (
    <div
      role="alert"
      className="grid h-full place-content-center justify-items-center gap-3 p-8 text-center"
    >
      {t('navigation.partFailed')}
      <Button variant="secondary" size="sm" onClick={onRetry}>
        {t('common.retry')}
      </Button>
    </div>
  )
}
