import { useTranslation } from '@pages/foundation/texts/translate'

/** Stands after the value that text has by itself. */
export function DefaultMarker() {
  const { t } = useTranslation()
  return (
    <span className="text-xs text-muted-foreground">({t('common.default').toLowerCase()})</span>
  )
}
