import { Button } from '@pages/foundation/kit/button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import type {
  LabelScopeConflict,
  LabelScopeConflictEntry,
} from '@shared/labels/label-scope-conflict'

type LabelScopeConflictDialogProps = {
  readonly conflict: LabelScopeConflict
  readonly isLoading: boolean
  readonly onConfirm: () => void
  readonly onClose: () => void
}

export function LabelScopeConflictDialog({
  conflict,
  isLoading,
  onConfirm,
  onClose,
}: LabelScopeConflictDialogProps) {
  const { t } = useTranslation()
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent showClose={false}>
        <DialogHeader>
          <DialogTitle>{t('tags.scopeConflict.title')}</DialogTitle>
          <DialogDescription>{t('tags.scopeConflict.description')}</DialogDescription>
        </DialogHeader>
        <ul className="grid gap-2">
          {conflict.conflicts.map(entry => (
            <li key={entry.entityType} className="rounded-md bg-muted px-3 py-2">
              <p className="font-semibold">{countOf(entry)}</p>
              <p className="text-muted-foreground">{entry.sampleNames.join(', ')}</p>
            </li>
          ))}
        </ul>
        <DialogFooter>
          <Button variant="outline" disabled={isLoading} onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button variant="destructive" disabled={isLoading} onClick={onConfirm}>
            {t(isLoading ? 'tags.scopeConflict.updating' : 'tags.scopeConflict.confirm')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

function countOf({ count, entityTypeLabel }: LabelScopeConflictEntry): string {
  const word = entityTypeLabel.toLowerCase()
  return `${count} ${count === 1 || word.endsWith('s') ? word : `${word}s`}`
}
