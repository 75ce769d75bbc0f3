import { unsavedKeys } from './save-entries'
import { retryEditorSave } from './save-registry'

/** What was cut from another text is in no stored one until then, and a writer who types on would delay that. */
export function savePastedText(): void {
  const saveAll = () => unsavedKeys().forEach(retryEditorSave)
  // while capturing, since text that was pasted ahead of its editor doesn't bubble
  const saveSoon = () => setTimeout(saveAll)
  window.addEventListener('paste', saveSoon, true)
  window.addEventListener('drop', saveSoon, true)
}
