import { toast } from '@pages/foundation/kit/popups/toast'
import { mapSaveKey } from '@pages/foundation/saves/save-keys'
import {
  clearUnsavedText,
  hasPendingEditorSave,
  registerEditorChange,
  retryEditorSave,
} from '@pages/foundation/saves/save-registry'
import { translate } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import { isNotFoundError } from '@shared/utils/not-found'

const SAVE_PAUSE_MS = { edit: 500, view: 2000 }

type Source = {
  readonly name: () => string
  /** The newest state as text, in pieces of which most stay the same. */
  readonly serialize: () => Promise<readonly string[]>
  readonly write: (pieces: readonly string[]) => Promise<unknown>
}

/** Saves one map through the save registry, which orders, delays and retries its saves. */
export class MapAutosave {
  readonly key: string
  private isFailing = false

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
    const content = () => titleDocument(this.source.name())
    registerEditorChange(this.key, { content, save: this.save, pauseMs: SAVE_PAUSE_MS[kind] })
  }

  /** Saves now. Never rejects. */
  flush = () => retryEditorSave(this.key)

  /** For a deleted map. */
  discard(): void {
    clearUnsavedText(this.key)
  }

  private readonly save = async (): Promise<void> => {
    try {
      const pieces = await this.source.serialize()
      const text = pieces.join('')
      if (text !== this.savedText) await this.source.write(pieces)
      this.savedText = text
      this.isFailing = false
    } catch (error) {
      if (isNotFoundError(error)) return this.discard()
      if (!this.isFailing) toast.error(translate('mapEditor.errors.saveEdits'))
      this.isFailing = true
      throw error
    }
  }
}

/** The save registry stores documents, and its error notice shows the first line. */
const titleDocument = (text: string): RichContentNode => ({
  type: 'doc',
  content: [{ type: 'paragraph', content: [{ type: 'text', text }] }],
})
