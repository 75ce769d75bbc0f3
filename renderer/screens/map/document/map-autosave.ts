import { toast } from '@pages/foundation/kit/toast'
import { mapSaveKey } from '@pages/foundation/saves/save-keys'
import {
  getEditorSaveRevision,
  hasPendingEditorSave,
  markEditorSaved,
  registerEditorChange,
  runEditorSave,
} from '@pages/foundation/saves/save-registry'
import { SaveTimer } from '@pages/foundation/saves/save-timer'
import { translate } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import { isNotFoundError } from '@shared/utils/not-found'

const EDIT_PAUSE_MS = 500
const VIEW_PAUSE_MS = 2000

type Source = {
  readonly name: () => string
  /** The newest state as text, in pieces of which most stay the same. */
  readonly serialize: () => Promise<readonly string[]>
  readonly write: (pieces: readonly string[]) => Promise<unknown>
}

/**
 * Saves one map after a pause, one save at a time. It goes through the save registry, which retries
 * a failed save, shows its notice, and makes closing and database swaps wait.
 */
export class MapAutosave {
  readonly key: string
  private readonly timer = new SaveTimer(() => this.flush())
  private isEditWaiting = false
  private isFailing = false
  private chain: Promise<void> = Promise.resolve()

  constructor(
    mapId: number,
    private savedText: string | null,
    private readonly source: Source,
  ) {
    this.key = mapSaveKey(mapId)
  }

  get hasUnsavedChanges() {
    return hasPendingEditorSave(this.key)
  }

  noteChange(kind: 'edit' | 'view'): void {
    registerEditorChange(this.key, () => titleDocument(this.source.name()), this.flush)
    if (kind === 'view' && this.isEditWaiting) return
    this.isEditWaiting = kind === 'edit'
    this.timer.restart(kind === 'edit' ? EDIT_PAUSE_MS : VIEW_PAUSE_MS)
  }

  /** Saves now. Never rejects. */
  flush = (): Promise<void> => {
    this.timer.stop()
    this.isEditWaiting = false
    this.chain = this.chain.then(() => this.save())
    return this.chain
  }

  /** For a deleted map. */
  discard(): void {
    markEditorSaved(this.key, getEditorSaveRevision(this.key))
  }

  private async save(): Promise<void> {
    if (!this.hasUnsavedChanges) return
    try {
      await runEditorSave(this.key, getEditorSaveRevision(this.key), async () => {
        const pieces = await this.source.serialize()
        const text = pieces.join('')
        if (text !== this.savedText) await this.source.write(pieces)
        this.savedText = text
      })
      this.isFailing = false
    } catch (error) {
      if (isNotFoundError(error)) return this.discard()
      if (!this.isFailing) toast.error(translate('mapEditor.errors.saveEdits'))
      this.isFailing = true
    }
  }
}

/** The registry holds documents, and its notice calls a failed save by the first line of one. */
const titleDocument = (text: string): RichContentNode => ({
  type: 'doc',
  content: [{ type: 'paragraph', content: [{ type: 'text', text }] }],
})
