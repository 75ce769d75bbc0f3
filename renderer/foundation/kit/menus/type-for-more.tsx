import { useTranslation } from '../../texts/translate'

type Found = { readonly shown: readonly unknown[]; readonly total: number }

/** Below a list of `findNames` that is shortened: whoever scrolls would take its last name for the last there is. */
export function TypeForMore({ found: { shown, total } }: { readonly found: Found }) {
  const { t } = useTranslation()
  if (total <= shown.length) return null
  return (
    <p className="border-border border-t p-2 text-center text-muted-foreground">
      {t('ui.typeForMore')}
    </p>
  )
}
