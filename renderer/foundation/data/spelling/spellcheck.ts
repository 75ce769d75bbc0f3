import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { conceptKeys } from '../concepts/concept-keys'
import type { Id } from '../keys-under'
import { spellingKeys } from './spelling-keys'

/** The language that the writer writes in, such as "en-GB". */
export const useSpellcheckLanguage = () =>
  useQuery({
    queryKey: spellingKeys.spellcheckLanguage(),
    queryFn: () => window.api.getSpellCheckLanguage(),
  })

export const useSpellcheckEnabled = () =>
  useQuery({
    queryKey: spellingKeys.spellcheckEnabled(),
    queryFn: () => window.api.getSpellCheckEnabled(),
  })

/**
 * Teaches the speller the names of the project's people, places and things, and again when one changes. It knows those
 * of one project, so nothing is cached for the return to another.
 */
export const useNamesInSpeller = (projectId: Id, enabled: boolean) =>
  useQuery({
    queryKey: conceptKeys.conceptLinkCandidates(projectId, 'speller'),
    queryFn: () => window.api.learnNames(projectId!),
    enabled: enabled && projectId !== null,
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
  })

export const useCustomDictionary = () =>
  useQuery({
    queryKey: spellingKeys.customDictionary(),
    queryFn: () => window.api.getCustomDictionary(),
  })

export const useSpellingSuggestions = (word: string) =>
  useQuery({
    queryKey: spellingKeys.suggestions(word),
    queryFn: () => window.api.getSpellingSuggestions(word),
    retry: false,
  })

type Outcome = { readonly success: boolean; readonly error?: string }

/** The main process returns the error of a failed change instead of throwing it; this throws it. */
function useSpellcheckChange<Argument = void>(request: (argument: Argument) => Promise<Outcome>) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: async (argument: Argument) => {
      const { success, error } = await request(argument)
      if (!success) throw new Error(error?.replace(/^Error: /, ''))
    },
    onSuccess: () => refreshAfter(client, 'spellcheckChanged'),
  })
}

export const useSetSpellcheckLanguage = () =>
  useSpellcheckChange((language: string) => window.api.setSpellCheckLanguage(language))

export const useSetSpellcheckEnabled = () =>
  useSpellcheckChange((enabled: boolean) => window.api.setSpellCheckEnabled(enabled))

export const useAddDictionaryWord = () =>
  useSpellcheckChange((word: string) => window.api.addToDictionary(word))

export const useRemoveDictionaryWord = () =>
  useSpellcheckChange((word: string) => window.api.removeFromDictionary(word))

export const useClearDictionary = () => useSpellcheckChange(() => window.api.clearDictionary())
