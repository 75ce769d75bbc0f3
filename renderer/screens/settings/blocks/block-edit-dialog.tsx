/*
 * Edits the rich text of one saved block in a dialog. The stored JSON is turned into a document
 * once; after that the editor hands over a getter on each change, and getEdited keeps the latest
 * one. Saving, discarding and leaving all work through that ref, where null means that there is
 * nothing to store. A block that can't be parsed shows its preview text instead of the editor, so
 * the ref stays null and no save can reach it.
 */
import { completeNodes } from '@pages/editor/extensions/blocks/complete-nodes'
import { RichTextEditor } from '@pages/editor/host/rich-text-editor'
import type { ProjectBlock } from '@pages/foundation/data/blocks/project-blocks'
import { Button } from '@pages/foundation/kit/button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useSaveOnLeave } from '@pages/foundation/saves/use-save-on-close'
import { useTranslation } from '@pages/foundation/texts/translate'
import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { richContentSchema } from '@shared/content/schema/rich-content-schema'
import { useRef, useState } from 'react'

type BlockEditDialogProps = {
  readonly block: ProjectBlock
  readonly onSave: (changes: {
    contentJson: RichContentNode
    previewText: string
  }) => Promise<unknown>
  readonly onClose: () => void
}

/** Null for a block that this version can't open; it is shown as its words and never saved over. */
function editableContent({ content_json }: ProjectBlock): RichContentNode | null {
  try {
    // nodeFromJSON throws on node types that the schema lacks, but it doesn't test how nodes are
    // nested; check does that and throws too. Either error leads to null.
    const document = completeNodes(richContentSchema.nodeFromJSON(content_json))
    document.check()
    return document.toJSON()
  } catch {
    return null
  }
}

/** Only "Cancel" discards an edit: Escape, a click outside, leaving the page and closing the window save it. */
export function BlockEditDialog({ block, onSave, onClose }: BlockEditDialogProps) {
  const { t } = useTranslation()
  // The initializer runs on the first render only, so a block prop that changes later doesn't
  // replace the text being edited.
  const [content] = useState(() => editableContent(block))
  const getEdited = useRef<(() => RichContentNode) | null>(null)
  const save = async () => {
    const getDocument = getEdited.current
    if (!getDocument) return
    // The document is built here, at the save, and not on each change.
    const contentJson = getDocument()
    const previewText = richContentToPlainText(contentJson, 'asWritten', { blockSeparator: '\n' })
    await onSave({ contentJson, previewText })
    // A getter that arrived while onSave was pending belongs to a newer edit and stays for the
    // next save. If onSave throws, this line isn't reached and the edit is kept as well.
    if (getEdited.current === getDocument) getEdited.current = null
  }
  const discard = () => {
    // Cleared before closing, so that a save on leaving finds nothing to store.
    getEdited.current = null
    onClose()
  }
  useSaveOnLeave(save)
  const saveAndClose = async () => {
    // After a failed save the dialog stays open with the edit in it.
    if (await attempt(save)) onClose()
  }
  return (
    <Dialog open onOpenChange={saveAndClose}>
      <DialogContent className="max-w-2xl">
        <DialogHeader>
          <DialogTitle className="wrap-anywhere">{block.name}</DialogTitle>
          <DialogDescription>
            {t(content ? 'blocks.editDescription' : 'editor.unsupportedDocument')}
          </DialogDescription>
        </DialogHeader>
        <div className="max-h-[55vh] overflow-y-auto rounded-md border border-input p-3">
          {content ? (
            <RichTextEditor
              variant="compact"
              className="min-h-40! p-0!"
              content={content}
              placeholder={t('blocks.textPlaceholder')}
              onChange={getDocument => {
                getEdited.current = getDocument
              }}
            />
          ) : (
            <p className="whitespace-pre-line">{block.preview_text}</p>
          )}
        </div>
        <DialogFooter>
          <Button variant="outline" onClick={discard}>
            {t('common.cancel')}
          </Button>
          <Button disabled={!content} onClick={saveAndClose}>
            {t('common.save')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
