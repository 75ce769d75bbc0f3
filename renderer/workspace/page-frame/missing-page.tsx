import { buttonVariants } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'
import { PageLink } from '../navigation'
import { HOME_PATH } from '../tabs/workspace-tab'

type MissingPageProps = {
  readonly title?: string
  readonly detail?: string
  /** The way on; without one, a link to the page that every project has. */
  readonly children?: ReactNode
}

/** In place of a page that does not exist, or whose subject has been deleted. */
export function MissingPage({ title, detail, children }: MissingPageProps) {
  const { t } = useTranslation()
  return (
    <div className="grid size-full grid-cols-1 place-content-center justify-items-center gap-3 p-8 text-center">
      <h1>{title ?? t('navigation.pageNotFound')}</h1>
      {detail && <p className="max-w-full truncate text-muted-foreground">{detail}</p>}
      {children ?? <WayOn to={HOME_PATH}>{t('common.dashboard')}</WayOn>}
    </div>
  )
}

export const WayOn = (props: { readonly to: string; readonly children: ReactNode }) => (
  <PageLink {...props} className={buttonVariants({ variant: 'secondary', size: 'sm' })} />
)
