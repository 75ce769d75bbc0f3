import { hasFailedEditorSaves } from './save-registry'

let mayUnload = false

/** From now on the page may unload without asking, even with unsaved text. */
export function allowPageToUnload(): void {
  mayUnload = true
}

/** Whether the page is about to unload. */
export const isPageLeaving = () => mayUnload

/** Keeps the page while it holds text that could not be saved; the writer is then asked. */
export function guardUnsavedText(): () => void {
  const refuse = (event: BeforeUnloadEvent) => {
    if (!mayUnload && hasFailedEditorSaves()) event.preventDefault()
  }
  window.addEventListener('beforeunload', refuse)
  return () => window.removeEventListener('beforeunload', refuse)
}
