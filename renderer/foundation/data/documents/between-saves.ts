import { pauseEditorSaves } from '../../saves/save-hold'
import { unsavedTextMessage } from '../../saves/unsaved-text-message'
import { whenEditorSavesFlushed } from '../../saves/wait-for-saves'

/**
 * Runs a change in which the main process rewrites texts that may be open in editors, and refetches them. What was
 * typed is saved first; what is typed meanwhile is saved once the editors have the rewritten texts.
 */
export async function betweenSaves<Answer>(change: () => Promise<Answer>): Promise<Answer> {
  const answer = await whenEditorSavesFlushed(() =>
    pauseEditorSaves(() => change().finally(whenScreensFollowed)),
  )
  if (answer !== 'editor-saves-pending') return answer
  throw new Error(unsavedTextMessage())
}

/** Editors take over refetched texts after React has rendered them. */
const whenScreensFollowed = () => new Promise<void>(resolve => setTimeout(resolve))
