import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ManuscriptEntryGlyph } from '../entries/entry-glyph'
import { PinButton } from './pin-button'

type EmptyStateProps = { readonly isCreating: boolean; readonly onCreate: () => void }

export function ManuscriptEmptyState({ isCreating, onCreate }: EmptyStateProps) {
  const { t } = useTranslation()
  return (
    <>
      <div className="flex h-9 flex-none items-center justify-end px-2">
        <PinButton />
      </div>
      <div className="grid flex-1 place-content-center justify-items-center gap-2 px-8 pb-24 text-center">
        <div className="mb-5 scale-150">
          <ManuscriptEntryGlyph type="segment" />
        </div>
        <h2 className="font-serif text-base">{t('manuscript.panel.empty.title')}</h2>
        <p className="text-pretty text-muted-foreground">{t('manuscript.preview.empty')}</p>
        <Button className="mt-2" disabled={isCreating} data-one-click onClick={onCreate}>
          {t('sidebar.manuscripts.createManuscript')}
        </Button>
      </div>
    </>
  )
}
