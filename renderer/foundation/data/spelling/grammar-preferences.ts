import { type QueryClient, skipToken, useMutation, useQuery } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { useSharedSubscription } from '../use-shared-subscription'
import { spellingKeys } from './spelling-keys'

const followChanges = (client: QueryClient) =>
  window.api.onHarperPreferencesChanged(
    projectId => void refreshAfter(client, 'grammarRulesChanged', { projectId }),
  )

/** The grammar rules that a project has switched off. */
export function useGrammarPreferences(projectId: number | null) {
  useSharedSubscription(followChanges)
  return useQuery({
    queryKey: spellingKeys.harper(projectId),
    queryFn: projectId === null ? skipToken : () => window.api.getHarperPreferences(projectId),
  })
}

type RuleChange = Parameters<typeof window.api.setHarperRule>[0]

/** The main process announces the change, which is what reloads the preferences. */
export const useSetHarperRule = () =>
  useMutation({ mutationFn: (change: RuleChange) => window.api.setHarperRule(change) })

/** "RepeatedWords" as "Repeated Words". */
export const grammarRuleName = (rule: string) => rule.replace(/([a-z])([A-Z])/g, '$1 $2')
