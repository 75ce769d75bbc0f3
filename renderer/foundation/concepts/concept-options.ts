/*
 * Turns concept rows into picker options with label, other names, hint, icon and colours. The hook
 * gathers the lookups for hints and aliases, and `buildOptions` does the rest without hooks, so
 * its result can be memoised.
 */
import { compareNames } from '@shared/utils/by-name'
import { useMemo } from 'react'
import type { ConceptRow } from '../data/concepts/concepts'
import { useAliases } from '../data/mentions/concept-link-lookup'
import { useNamesakeHints } from '../data/mentions/namesakes'
import type { ComboboxOption } from '../kit/fields/combobox-options'
import { translate } from '../texts/translate'
import { resolveConceptIconName } from './concept-icon'
import { colorForSurface, conceptColorStyle } from './concept-style'

export type ConceptOption = ComboboxOption & { readonly value: string; readonly icon: string }

/**
 * One shared array: a new empty one on each render would make the memo below rebuild every time.
 */
const NO_ROWS: readonly ConceptRow[] = []

/** Concepts as the options of a picker, sorted by name. Each value is the prefix and the id. */
export function useConceptOptions(
  rows: readonly ConceptRow[] = NO_ROWS,
  surface: string,
  valuePrefix = '',
): readonly ConceptOption[] {
  const hintOf = useNamesakeHints()
  // Aliases are looked up for a single project, that of the first row, so all rows are expected to
  // come from one project.
  const aliasesOf = useAliases(rows[0]?.concepts.project_id ?? null)
  return useMemo(
    () => buildOptions(rows, surface, valuePrefix, hintOf, aliasesOf),
    [rows, surface, valuePrefix, hintOf, aliasesOf],
  )
}

/**
 * Sorting by id first settles ties: the later sort is stable, so concepts whose names compare as
 * equal stay in id order. `toSorted` copies, which leaves the caller's rows as they were.
 */
const buildOptions = (
  rows: readonly ConceptRow[],
  surface: string,
  valuePrefix: string,
  hintOf: ReturnType<typeof useNamesakeHints>,
  aliasesOf: ReturnType<typeof useAliases>,
): ConceptOption[] =>
  rows
    .toSorted((a, b) => a.concepts.id - b.concepts.id)
    .map(({ concepts: concept, concept_types: type }) => {
      const textStyle = conceptColorStyle(concept.color, type?.color, surface)
      // Without a readable colour, none of the three colour fields is set. `iconColor` is null
      // when the concept has a colour but its type has none.
      const { color } = textStyle
      return {
        value: `${valuePrefix}${concept.id}`,
        label: concept.name.trim() || translate('kanban.cards.conceptFallback', { id: concept.id }),
        otherNames: aliasesOf(concept.id),
        hint: hintOf('concept', concept.id),
        icon: resolveConceptIconName(concept.icon, type?.icon),
        ...(color && {
          color,
          textStyle,
          iconColor: colorForSurface(type?.color, surface) ?? null,
        }),
      }
    })
    .sort((a, b) => compareNames(a.label, b.label))
