/*
 * Passes the project's concept names to the editor's link suggestions, and passes them again
 * whenever the editor, the names, the excluded concept or the hints change.
 */
import { useConceptLinkLookup } from '@pages/foundation/data/mentions/concept-link-lookup'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { useEffect } from 'react'
import type { EditorMenuProps } from '../host/editor-props'
import { setSuggestedNames } from './link-suggestions'

/** Keeps the names that the editor suggests in step with the project. */
export function useNameSuggestions(
  { editor, projectId, currentEntity }: EditorMenuProps,
  isEnabled: boolean,
): void {
  const names = useConceptLinkLookup(projectId, isEnabled)
  // Once disabled, undefined replaces the names even if the hook still returns some, and the
  // effect passes that on.
  const lookup = isEnabled ? names : undefined
  const excludedConceptId = currentEntity?.type === 'concept' ? currentEntity.id : undefined
  const hintOf = useNamesakeHints()
  useEffect(() => {
    setSuggestedNames(editor, { lookup, excludedConceptId, hintOf })
  }, [editor, lookup, excludedConceptId, hintOf])
}
