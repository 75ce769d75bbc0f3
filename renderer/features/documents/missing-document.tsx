import { useTranslation } from '@pages/foundation/texts/translate'

/** In place of a document that is gone. Any other failure goes to the pane, which offers another try. */
export function MissingDocument({ error }: { readonly error: Error }) {
  const { t } = useTranslation()
  if (!error.message.includes('not found')) throw error
  return <p className="p-8 text-muted-foreground">{t('navigation.pageNotFound')}</p>
}
