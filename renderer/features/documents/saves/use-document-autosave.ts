import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { toast } from '@pages/foundation/kit/popups/toast'
import { retryEditorSave } from '@pages/foundation/saves/save-registry'
import { translate } from '@pages/foundation/texts/translate'
import { useQueryClient } from '@tanstack/react-query'
import { type RefObject, useEffect, useMemo } from 'react'
import type { AutosaveTarget, StoredText } from './autosave-target'
import { createDocumentAutosave } from './document-autosave'
import { addOpenEditor, showInOtherEditors } from './open-editors'

const CONFLICT_NOTICE_MS = 10_000

type Options<Saved extends StoredText> = Pick<
  AutosaveTarget<Saved>,
  'saveKey' | 'getStored' | 'store' | 'fetchStored'
> & { readonly handle: RefObject<EditorHandle | null> }

/** The autosave of the document that a screen shows; another save key gets another one. */
export function useDocumentAutosave<Saved extends StoredText>(options: Options<Saved>) {
  const client = useQueryClient()
  const { saveKey, handle } = options
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key names the document that all of them are about
  const autosave = useMemo(
    () => ({
      ...createDocumentAutosave<Saved>({
        ...options,
        getHandle: () => options.handle.current,
        onConflict: () =>
          toast.warning(translate('editor.recovery.conflict'), { durationMs: CONFLICT_NOTICE_MS }),
        onRecovered: () => refreshAfter(client, 'recoveryCopiesChanged'),
      }),
      /** When the writer leaves the editor. */
      saveOnBlur: () => {
        void retryEditorSave(saveKey)
        showInOtherEditors(saveKey)
      },
    }),
    [saveKey],
  )
  useEffect(() => {
    const removeEditor = addOpenEditor(saveKey, handle)
    // On blur it would be too late: the other editor has mapped the click to a position by then. The
    // window's own listeners come first: one gives the text what stands in a menu's field.
    const handOver = () => showInOtherEditors(saveKey)
    document.addEventListener('pointerdown', handOver, true)
    return () => {
      document.removeEventListener('pointerdown', handOver, true)
      void retryEditorSave(saveKey)
      removeEditor()
    }
  }, [saveKey, handle])
  return autosave
}
