/*
 * Lets the user edit the name of a folder or segment, and the colour of a folder, in a small form.
 * The edits stay in local state until submission, which then goes to the mutation for the node's
 * type. The dialog closes by itself after a successful save or when nothing has changed.
 */
import { Button } from '@pages/foundation/kit/button'
import { ColorPickerButton } from '@pages/foundation/kit/color/color-picker-button'
import { Input } from '@pages/foundation/kit/fields/input'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type FormEvent, useState } from 'react'
import { useUpdateFolder } from '../../folders/use-update-folder'
import { useRenameSegment } from '../../segments/use-rename-segment'
import type { NamedNode } from '../graph-context'

type NodeDialogProps = { readonly node: NamedNode; readonly onClose: () => void }

/** Renames a folder or segment, and recolours a folder. */
export function SegmentGraphNodeDialog({ node, onClose }: NodeDialogProps) {
  const { t } = useTranslation()
  const { id, type } = node
  // A segment has no colour to edit here and gets null. A folder with an empty colour also gets
  // null, matching what the picker's handler stores for an empty choice, so the two compare as
  // equal.
  const storedColor = (node.type === 'folder' && node.color) || null
  // The node supplies the initial value only; later changes to it do not overwrite what is being
  // typed.
  const [text, setText] = useState(node.name)
  const [color, setColor] = useState(storedColor)
  const folder = useUpdateFolder()
  const segment = useRenameSegment()
  const isSaving = folder.isPending || segment.isPending
  // The trimmed name is what gets checked, compared and saved. A field of mere spaces becomes
  // empty and cannot be submitted.
  const name = text.trim()

  // A segment's name is sent as its title, a folder's under name and together with its colour.
  const save = () =>
    type === 'folder'
      ? folder.mutateAsync({ id, name, color })
      : segment.mutateAsync({ id, title: name })
  const submit = async (event: FormEvent) => {
    event.preventDefault()
    if (isSaving || !name) return
    // With the stored name "Act 1", typing "Act 1 " counts as unchanged, and the dialog closes
    // without a request.
    const isUnchanged = name === node.name && color === storedColor
    // The dialog waits for the outcome of the save and stays open with the entered values if it
    // fails.
    if (isUnchanged || (await attempt(save, t('segmentGraph.update.failed')))) onClose()
  }
  return (
    <Dialog open isSaving={isSaving} onOpenChange={onClose}>
      <DialogContent className="max-w-sm">
        <DialogHeader>
          <DialogTitle>{t(`segmentGraph.update.${type}.title`)}</DialogTitle>
          <DialogDescription>{t(`segmentGraph.update.${type}.description`)}</DialogDescription>
        </DialogHeader>
        <form className="grid gap-3" onSubmit={submit}>
          <Input
            value={text}
            aria-label={t('common.name')}
            onChange={event => setText(event.target.value)}
          />
          {type === 'folder' && (
            <div className="flex items-center justify-between font-semibold">
              {t('common.shared.color')}
              <ColorPickerButton
                compact
                ariaLabel={t('common.shared.color')}
                value={color}
                defaultColor="#6b7280"
                onChange={chosen => setColor(chosen || null)}
              />
            </div>
          )}
          <DialogFooter className="mt-2">
            <Button variant="outline" disabled={isSaving} onClick={onClose}>
              {t('common.cancel')}
            </Button>
            <Button type="submit" disabled={isSaving || !name}>
              {t(isSaving ? 'segmentGraph.update.saving' : 'common.update')}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
