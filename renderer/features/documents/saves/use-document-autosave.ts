import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { toast } from '@pages/foundation/kit/popups/toast'
import { retryEditorSave } from '@pages/foundation/saves/save-registry'
import { translate } from '@pages/foundation/texts/translate'
import { useQueryClient } from '@tanstack/react-query'
import { type RefObject, useEffect, useMemo } from 'react'
import type { AutosaveTarget, StoredText } from './autosave-target'
import { createDocumentAutosave } from './document-autosave'

const CONFLICT_NOTICE_MS = 10_000

type Options<Saved extends StoredText> = Pick<
  AutosaveTarget<Saved>,
  'saveKey' | 'getStored' | 'store' | 'fetchStored'
> & { readonly handle: RefObject<EditorHandle | null> }

/** The autosave of the document that a screen shows; another save key gets another one. */
export function useDocumentAutosave<Saved extends StoredText>(options: Options<Saved>) {
  const client = useQueryClient()
  const { saveKey } = options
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
      saveOnBlur: () => void retryEditorSave(saveKey),
    }),
    [saveKey],
  )
  useEffect(() => () => void retryEditorSave(saveKey), [saveKey])
  return autosave
}
