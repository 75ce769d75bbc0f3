/*
 * Asks for a folder as typed text and reports the outcome through answer: the text on submit, null
 * on cancel or dismissal. The dialog has no closed state of its own, so it stays until the owner
 * stops rendering it.
 */
import { Button } from '@pages/foundation/kit/button'
import { Input } from '@pages/foundation/kit/fields/input'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type SubmitEvent, useState } from 'react'

export type FolderQuestion = {
  /** Why the system's own dialog did not open. */
  readonly reason: string
  /**
   * Null means that no folder was given. Otherwise the path comes exactly as typed, with a leading
   * ~ unexpanded and nothing checked.
   */
  readonly answer: (path: string | null) => void
}

/** Asks for a folder by its path on a system that has no dialog for it. */
export function FolderPathDialog({ reason, answer }: FolderQuestion) {
  const { t } = useTranslation()
  const [path, setPath] = useState('~/')
  const submit = (event: SubmitEvent) => {
    // Without this the browser would submit the form itself and reload the window, losing what the
    // page holds in memory.
    event.preventDefault()
    answer(path)
  }
  return (
    <Dialog open onOpenChange={() => answer(null)}>
      <DialogContent showClose={false} render={<form onSubmit={submit} />}>
        <DialogHeader>
          <DialogTitle>{t('setup.folderPath.title')}</DialogTitle>
          <DialogDescription>{t('setup.folderPath.description', { reason })}</DialogDescription>
        </DialogHeader>
        <Input aria-label={t('setup.folderPath.label')} value={path} onValueChange={setPath} />
        <DialogFooter>
          <Button variant="outline" onClick={() => answer(null)}>
            {t('common.cancel')}
          </Button>
          <Button type="submit">{t('setup.folderPath.use')}</Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
