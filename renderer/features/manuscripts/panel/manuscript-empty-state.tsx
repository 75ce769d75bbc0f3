import { useCreateManuscript } from '@pages/foundation/data/manuscripts/manuscripts'
import { Button } from '@pages/foundation/kit/button'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { ManuscriptEntryGlyph } from '../entries/entry-glyph'
import { PinButton } from './pin-button'

export function ManuscriptEmptyState({ onCreate }: { readonly onCreate: () => void }) {
  const { t } = useTranslation()
  const { mutateAsync: create, isPending } = useCreateManuscript(useOpenProjectId()!)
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
        <Button
          className="mt-2"
          disabled={isPending}
          data-one-click
          onClick={() => {
            onCreate()
            const name = t('sidebar.manuscripts.newManuscriptName')
            void attempt(() => typeMeanwhile(() => create(name)))
          }}
        >
          {t('sidebar.manuscripts.createManuscript')}
        </Button>
      </div>
    </>
  )
}
