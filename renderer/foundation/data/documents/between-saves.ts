import { pauseEditorSaves } from '../../saves/save-hold'
import { unsavedTextMessage } from '../../saves/unsaved-text-message'
import { whenEditorSavesFlushed } from '../../saves/wait-for-saves'

/**
 * Runs a change with which the main process writes into texts that editors may show, and which fetches them anew.
 * What was typed is stored before; what is typed meanwhile is stored once the editors have followed.
 */
export async function betweenSaves<Answer>(change: () => Promise<Answer>): Promise<Answer> {
  const answer = await whenEditorSavesFlushed(() =>
    pauseEditorSaves(() => change().finally(whenScreensFollowed)),
  )
  if (answer !== 'editor-saves-pending') return answer
  throw new Error(unsavedTextMessage())
}

/** Screens hear of refetched texts in a task of its own. */
const whenScreensFollowed = () => new Promise<void>(resolve => setTimeout(resolve))
