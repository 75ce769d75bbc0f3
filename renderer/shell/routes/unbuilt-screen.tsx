import { useTranslation } from '@pages/foundation/texts/translate'

export function UnbuiltScreen() {
  const { t } = useTranslation()
  return (
    <div className="grid size-full place-content-center text-muted-foreground">
      {t('sidebar.preview.empty')}
    </div>
  )
}
