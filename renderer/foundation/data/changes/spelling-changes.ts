import { spellingKeys } from '../spelling/spelling-keys'
import type { ChangeRows } from './change-rows'

export const spellingChanges = {
  /** The language, the switch or the writer's words. */
  spellcheckChanged: () => [spellingKeys.spellcheck()],
  grammarRulesChanged: ({ projectId }: { readonly projectId: number }) => [
    spellingKeys.harper(projectId),
  ],
} satisfies ChangeRows
