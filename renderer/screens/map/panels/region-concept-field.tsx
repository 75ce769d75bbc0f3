import { useConceptOptions } from '@pages/foundation/concepts/concept-options'
import { type SurfaceToken, useSurface } from '@pages/foundation/concepts/concept-style'
import {
  conceptsById,
  useConcepts,
  useCreateConcept,
} from '@pages/foundation/data/concepts/concepts'
import { SelectionCombobox } from '@pages/foundation/kit/fields/selection-combobox'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMemo } from 'react'
import { reportAs } from '../document/report-map-failure'
import { useMapEditor } from '../editing/map-editor'
import type { NamedConcept } from '../editing/region-edits'

type Props = {
  /** What the field lies on. */
  readonly surface: SurfaceToken
  readonly conceptId: number | undefined
  readonly onChange: (concept: NamedConcept | undefined) => void
}

/** Picks a region's concept, or creates one from the typed name. */
export function RegionConceptField({ conceptId, onChange, ...props }: Props) {
  const { t } = useTranslation()
  const { projectId } = useMapEditor().document
  const { data: rows } = useConcepts(projectId)
  const listSurface = useSurface('popover')
  const fieldSurface = useSurface(props.surface)
  const chosen = conceptsById(rows).get(conceptId ?? 0)
  const [shown] = useConceptOptions(
    useMemo(() => chosen && [chosen], [chosen]),
    fieldSurface,
  )
  const listed = useConceptOptions(rows, listSurface)
  const options = useMemo(
    () =>
      listed.map(option =>
        option.value === shown?.value
          ? {
              ...option,
              fieldIconColor: shown.iconColor ?? undefined,
              fieldTextStyle: shown.textStyle,
            }
          : option,
      ),
    [listed, shown],
  )
  const { mutateAsync, isPending, variables } = useCreateConcept(projectId)
  const create = (name: string) =>
    mutateAsync({ name: name || t('mapEditor.labels.newRegion') }).then(
      onChange,
      reportAs('mapEditor.toasts.createConceptFailed'),
    )
  return (
    <SelectionCombobox
      aria-label={t('common.concept')}
      placeholder={
        isPending
          ? t('mapTools.region.creating', { name: variables.name ?? '' })
          : t('mapTools.region.chooseConcept')
      }
      createActionLabel={t('mapTools.region.createConcept')}
      clearable
      isCalledByWord
      options={options}
      value={conceptId && !isPending ? String(conceptId) : null}
      onChange={id => onChange(conceptsById(rows).get(Number(id))?.concepts)}
      onCreate={create}
    />
  )
}
