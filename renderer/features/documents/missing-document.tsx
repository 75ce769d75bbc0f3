import { useTranslation } from '@pages/foundation/texts/translate'
import { isNotFoundError } from '@shared/utils/not-found'

/** In place of a document that is gone. Any other failure goes to the pane, which offers another try. */
export function MissingDocument({ error }: { readonly error: Error | null }) {
  const { t } = useTranslation()
  if (error && !isNotFoundError(error)) throw error
  return <p className="p-8 text-muted-foreground">{t('navigation.pageNotFound')}</p>
}
