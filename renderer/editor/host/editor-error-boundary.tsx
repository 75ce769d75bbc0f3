/*
 * Keeps an error thrown during rendering inside the editor's own area: the boundary puts an alert
 * in place of the children, and its button calls the `tryAgain` that the boundary supplied. React
 * boundaries don't catch errors from event handlers or timers, so a failing command doesn't lead
 * here.
 */
import { Button } from '@pages/foundation/kit/button'
import { ErrorBoundary } from '@pages/foundation/kit/loading/error-boundary'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'

type Props = { readonly children: ReactNode; readonly resetKey?: unknown }

/** Shows a message with a retry button when the editor throws while rendering. */
export const EditorErrorBoundary = ({ children, resetKey }: Props) => (
  <ErrorBoundary resetKey={resetKey} fallback={tryAgain => <BrokenEditor onRetry={tryAgain} />}>
    {children}
  </ErrorBoundary>
)

function BrokenEditor({ onRetry }: { readonly onRetry: () => void }) {
  const { t } = useTranslation()
  return (
    <section role="alert" className="grid max-w-prose justify-items-start gap-2 p-8 text-base">
      <h2 className="font-serif text-lg">{t('editor.broken.title')}</h2>
      <p>{t('editor.broken.description')}</p>
      <Button variant="secondary" onClick={onRetry}>
        {t('common.tryAgain')}
      </Button>
    </section>
  )
}
