import { compareNames } from '@shared/utils/by-name'
import { useMemo } from 'react'
import type { ConceptRow } from '../data/concepts/concepts'
import { useNamesakeHints } from '../data/mentions/namesakes'
import type { ComboboxOption } from '../kit/fields/combobox-options'
import { translate } from '../texts/translate'
import { resolveConceptIconName } from './concept-icon'
import { colorForSurface, conceptColorStyle } from './concept-style'

export type ConceptOption = ComboboxOption & { readonly value: string; readonly icon: string }

const NO_ROWS: readonly ConceptRow[] = []

/** Concepts as the options of a picker, sorted by name. Each value is the prefix and the id. */
export function useConceptOptions(
  rows: readonly ConceptRow[] = NO_ROWS,
  surface: string,
  valuePrefix = '',
): readonly ConceptOption[] {
  const hintOf = useNamesakeHints()
  return useMemo(
    () => buildOptions(rows, surface, valuePrefix, hintOf),
    [rows, surface, valuePrefix, hintOf],
  )
}

const buildOptions = (
  rows: readonly ConceptRow[],
  surface: string,
  valuePrefix: string,
  hintOf: ReturnType<typeof useNamesakeHints>,
): ConceptOption[] =>
  rows
    .toSorted((a, b) => a.concepts.id - b.concepts.id)
    .map(({ concepts: concept, concept_types: type }) => {
      const textStyle = conceptColorStyle(concept.color, type?.color, surface)
      const { color } = textStyle
      return {
        value: `${valuePrefix}${concept.id}`,
        label: concept.name.trim() || translate('kanban.cards.conceptFallback', { id: concept.id }),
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
