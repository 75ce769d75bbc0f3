import { useNote } from '@pages/foundation/data/notes/notes'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'
import { isNotFoundError } from '@shared/utils/not-found'
import { Note } from './note'

/** The card of a referenced note. A deleted note isn't shown, since text typed there would be lost. */
export function NoteById({ id, projectId }: { readonly id: number; readonly projectId: number }) {
  const { t } = useTranslation()
  const { data: note, isPending, error } = useNote(id)
  if (isPending) return <Skeleton className="h-16" />
  if (note && !note.deleted_at && !error) return <Note note={note} projectId={projectId} />
  return (
    <p className="p-2 text-muted-foreground">
      {error && !isNotFoundError(error)
        ? t('navigation.partFailed')
        : t('mapTools.pin.notFound', { kind: t('common.note') })}
    </p>
  )
}
