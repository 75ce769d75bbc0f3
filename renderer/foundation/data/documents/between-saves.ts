import { whenEditorSavesFlushed } from '../../saves/wait-for-saves'
import { translate } from '../../texts/translate'

/**
 * Runs a change with which the main process writes into texts that editors may show. What was typed has
 * to be stored before, and open editors have to show the new text before they save again: the queries
 * of the changed documents see to that.
 */
export async function betweenSaves<Answer>(change: () => Promise<Answer>): Promise<Answer> {
  const answer = await whenEditorSavesFlushed(change)
  if (answer !== 'editor-saves-pending') return answer
  throw new Error(translate('footer.sync.editorSavesPending'))
}

/**
 * Resolves once screens have heard of refetched texts: in a task of its own. An editor that had the
 * focus again by then would keep its old text, and the next key would meet a conflict.
 */
export const whenScreensFollowed = () => new Promise(resolve => setTimeout(resolve))
