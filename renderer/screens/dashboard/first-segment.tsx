/*
 * Invites the writer of an empty book to begin, and creates the first segment on a click. The
 * button is disabled while the request runs, so that a second click can't create another segment.
 */
import { useCreateSegment } from '@pages/features/segments/use-create-segment'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'

/** Shown in a book without text: a button that creates the first segment. */
export function FirstSegment() {
  const { t } = useTranslation()
  // The mutation is called with undefined, as there is nothing to pass; only its failure is
  // handled here, with a toast.
  const { mutate: write, isPending } = useCreateSegment()
  const sayFailed = () => toast.error(t('dashboard.firstSegment.failed'))
  return (
    <div className="mx-auto mt-4 grid max-w-md justify-items-center gap-6 text-center">
      <p className="text-base text-balance text-muted-foreground">
        {t('dashboard.firstSegment.description')}
      </p>
      <Button
        size="lg"
        data-tutorial="first-segment"
        disabled={isPending}
        data-one-click
        onClick={() => write(undefined, { onError: sayFailed })}
      >
        <Glyph name="plus" />
        {t('dashboard.firstSegment.write')}
      </Button>
    </div>
  )
}
