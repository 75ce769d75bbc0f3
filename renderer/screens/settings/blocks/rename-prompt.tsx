/*
 * Asks for a new name in a small form. The typed text lives here, while storing it is left to
 * onRename, whose boolean decides whether the prompt closes.
 */
import { Button } from '@pages/foundation/kit/button'
import { Input } from '@pages/foundation/kit/fields/input'
import {
  Dialog,
  DialogContent,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type FormEvent, useState } from 'react'

type RenamePromptProps = {
  readonly currentName: string
  /** Resolves to whether the name is stored; until then the prompt stays open with what was typed. */
  readonly onRename: (name: string) => Promise<boolean>
  readonly onClose: () => void
}

/** Mounted while it is open, so that each opening starts from the current name. */
export function RenamePrompt({ currentName, onRename, onClose }: RenamePromptProps) {
  const { t } = useTranslation()
  const [text, setText] = useState(currentName)
  // With the current name "Intro", neither "Intro" nor three spaces can be submitted, while "Intro
  // 2" can.
  const isNewName = text.trim() !== '' && text !== currentName
  const submit = async (event: FormEvent) => {
    // Without this the browser would submit the form itself and load a page.
    event.preventDefault()
    // The name is tested here as well as on the button, so submit doesn't depend on the button's
    // state. Spaces around the name are trimmed off before it is stored, and a false result leaves
    // the text in place for another try.
    if (isNewName && (await onRename(text.trim()))) onClose()
  }
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('blocks.rename')}</DialogTitle>
        </DialogHeader>
        <form onSubmit={submit}>
          <Input
            autoFocus
            className="w-full"
            aria-label={t('common.name')}
            placeholder={t('blocks.namePlaceholder')}
            value={text}
            onChange={event => setText(event.target.value)}
          />
          <DialogFooter>
            <Button variant="outline" onClick={onClose}>
              {t('common.cancel')}
            </Button>
            <Button type="submit" disabled={!isNewName}>
              {t('blocks.rename')}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
