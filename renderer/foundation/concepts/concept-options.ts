import { compareNames } from '@shared/utils/by-name'
import type { ConceptRow } from '../data/concepts/concepts'
import type { ComboboxOption } from '../kit/fields/combobox-options'
import { translate } from '../texts/translate'
import { resolveConceptIconName } from './concept-icon'
import { colorForSurface, conceptColorStyle } from './concept-style'

export type ConceptOption = ComboboxOption & { readonly value: string; readonly icon: string }

/** Concepts as the options of a picker, sorted by name. Each value is the prefix and the id. */
export function buildConceptComboboxOptions(
  rows: readonly ConceptRow[],
  surface: string,
  valuePrefix = '',
): ConceptOption[] {
  return rows
    .map(({ concepts: concept, concept_types: type }) => {
      const textStyle = conceptColorStyle(concept.color, type?.color, surface)
      const { color } = textStyle
      return {
        value: `${valuePrefix}${concept.id}`,
        label: concept.name.trim() || translate('kanban.cards.conceptFallback', { id: concept.id }),
        icon: resolveConceptIconName(concept.icon, type?.icon),
        ...(color && {
          color,
          textStyle,
          iconColor: colorForSurface(type?.color, surface) ?? null,
        }),
      }
    })
    .sort((a, b) => compareNames(a.label, b.label))
}
