import { Button, buttonVariants } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { storageFailureMessage, storageFailureOf } from '@shared/storage/storage-failures'
import type { ReactNode } from 'react'
import { PageLink } from '../navigation'
import { settingsPath } from '../settings/settings-sections'

type LoadFailureProps = {
  readonly error: unknown
  readonly onRetry: () => unknown
  readonly text?: string
  readonly children?: ReactNode
}

/** In place of what could not be read or drawn: says why, where that is known, and offers a retry. */
export function LoadFailure({ error, onRetry, text, children }: LoadFailureProps) {
  const { t } = useTranslation()
  const reason = storageFailureMessage(error)
  return (
    <div
      role="alert"
      className="grid h-full place-content-center justify-items-center gap-3 p-8 text-center"
    >
      <p>{text ?? t('navigation.partFailed')}</p>
      {reason && <p className="max-w-[48ch] text-pretty text-muted-foreground">{reason}</p>}
      <div className="flex flex-wrap justify-center gap-2">
        <Button variant="secondary" size="sm" onClick={() => onRetry()}>
          {t('common.retry')}
        </Button>
        {storageFailureOf(error) === 'corrupt' && (
          <PageLink
            to={settingsPath('backups-sync')}
            className={buttonVariants({ variant: 'secondary', size: 'sm' })}
          >
            {t('common.shared.backups')}
          </PageLink>
        )}
        {children}
      </div>
    </div>
  )
}
