/*
 * Serves the dictionary, the language, the on/off state and the word checks of one spelling
 * service. Changes to the first three go through `change`, which turns a failure into an outcome
 * object and, on success, tells the windows to renew their underlines. Reads go straight to the
 * service, and their errors are not caught here.
 */
import type { Shell } from '@desktop-shell'
import { getConceptNames } from '@main/api/concept/concept-names'
import { checked } from '@main/ipc/handler-table'
import type { SpellcheckService } from '@main/spelling/spellcheck-service'
import { debugLogger } from '@main/utils/logger'
import type { PageEventPayloads } from '@shared/bridge/page-events'
import { AVAILABLE_LANGUAGES } from '@shared/spelling/languages'
import { MAX_SPELLED_WORD_LENGTH } from '@shared/spelling/spelled-words'
import { messageOf } from '@shared/utils/message-of'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'

/**
 * `satisfies` makes a misspelt channel a type error while the constant keeps its literal type.
 */
const changed = 'spellcheck:changed' satisfies keyof PageEventPayloads
/**
 * In `findMisspelledWords` one word over the limit refuses the whole list. Dictionary words are
 * not held to this limit.
 */
const wordSchema = z.string().max(MAX_SPELLED_WORD_LENGTH)

/**
 * Failure is a value here, not a rejection. The language and enabled requests add what the service
 * reports afterwards, so after a failed change the page learns the state in force and not just
 * what it asked for.
 */
type Outcome = { readonly success: boolean; readonly error?: string }

export function createSpellCheckIpcHandlers(
  shell: Pick<Shell, 'windows'>,
  spelling: SpellcheckService,
) {
  /** Their underlines are out of date. */
  const tellWindows = () => {
    // The event carries no detail, so a window has to fetch new results itself.
    for (const { page } of shell.windows) page.send(changed, null)
  }
  /** Makes a change and tells every window. */
  async function change(failure: string, make: () => unknown): Promise<Outcome> {
    try {
      // Awaiting inside the `try` catches a synchronous throw as well as a rejected promise, so
      // `make` may be either kind.
      await make()
    } catch (error) {
      debugLogger.error('spellcheck', failure, { error: messageOf(error) })
      return { success: false, error: String(error) }
    }
    // Comes after the `try`, so a failed change leaves the windows undisturbed.
    tellWindows()
    return { success: true }
  }
  // The handlers keep this one object, so they rely on the service not replacing its dictionary.
  const { dictionary } = spelling
  return {
    addToDictionary: checked([z.string()], word =>
      change('Error adding word to dictionary', () => dictionary.add(word)),
    ),
    removeFromDictionary: checked([z.string()], word =>
      change('Error removing word from dictionary', () => dictionary.remove(word)),
    ),
    clearDictionary: () => change('Error clearing dictionary', () => dictionary.clear()),
    getCustomDictionary: () => dictionary.list(),
    getSpellCheckLanguage: () => spelling.getCurrentLanguage(),
    setSpellCheckLanguage: checked([z.string()], async language => ({
      ...(await change('Error setting spellcheck language', () =>
        spelling.setSpellCheckLanguage(language),
      )),
      requestedLanguage: language,
      effectiveLanguage: spelling.getCurrentLanguage(),
    })),
    getSpellCheckEnabled: () => spelling.isSpellCheckEnabled(),
    setSpellCheckEnabled: checked([z.boolean()], async enabled => ({
      ...(await change('Error setting spellcheck enabled state', () =>
        spelling.setSpellCheckEnabled(enabled),
      )),
      enabled: spelling.isSpellCheckEnabled(),
    })),
    getAvailableLanguages: () => AVAILABLE_LANGUAGES,
    getSpellcheckDiagnostics: () => spelling.getSpellcheckDiagnosticsSnapshot(),
    learnNames: checked([positiveIdSchema], projectId => {
      // Windows are told only when `learnNames` reports a change, which spares them a new check
      // for names already known. The page gets null in both cases.
      if (spelling.learnNames(getConceptNames(projectId))) tellWindows()
      return null
    }),
    findMisspelledWords: checked([z.array(wordSchema).readonly()], words =>
      spelling.findMisspelledWords(words),
    ),
    getSpellingSuggestions: checked([wordSchema], word => spelling.getSuggestions(word)),
  }
}
