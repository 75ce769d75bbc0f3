/*
 * Lets the user pick the concepts and segments on one side of a relationship. Ends travel as
 * string keys made of type and id, which serve as option values and are parsed back when a
 * relationship is stored. The field keeps no selection of its own: it reports the complete new
 * list of keys to its parent, also after a concept was created from a typed name.
 */
import { useConceptOptions } from '@pages/foundation/concepts/concept-options'
import { useSurface } from '@pages/foundation/concepts/concept-style'
import { useConcepts } from '@pages/foundation/data/concepts/concepts'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import type { ComboboxOption } from '@pages/foundation/kit/fields/combobox-options'
import { IconMultiCombobox } from '@pages/foundation/kit/fields/selection-combobox'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { byName } from '@shared/utils/by-name'
import { useMemo, useState } from 'react'
import { SEGMENT_ICON } from '../entity-look'
import { NewConceptDialog } from './new-concept-dialog'

/** The reverse of `documentKey`. */
export function parseEndpoint(key: string): DocumentOwner {
  // `segment:12` becomes segment 12. Any type other than `segment` is read as a concept, and an id
  // that is no number becomes NaN, so pass only keys that `documentKey` made.
  const [type, id] = key.split(':')
  return { type: type === 'segment' ? 'segment' : 'concept', id: Number(id) }
}

/** All that can be related: the concepts, then the segments. The values are `documentKey`s. */
export function useEndpointOptions(projectId: number): readonly ComboboxOption[] {
  const surface = useSurface('popover')
  // The prefix has to match what `documentKey` puts before a concept's id, or stored ends would no
  // longer find their option.
  const concepts = useConceptOptions(useConcepts(projectId).data, surface, 'concept:')
  const hintOf = useNamesakeHints()
  const segments = useProjectFiles(projectId).data?.segments
  // Until the project files have loaded, the list holds the concepts alone. `toSorted` copies, so
  // the cached query data keeps its order.
  return useMemo(
    () => [
      ...concepts,
      ...(segments ?? []).toSorted(byName).map(({ id, name }) => ({
        value: documentKey({ type: 'segment', id }),
        label: name,
        hint: hintOf('segment', id),
        icon: SEGMENT_ICON,
      })),
    ],
    [concepts, segments, hintOf],
  )
}

/** An end that can't be changed is no field, but is there to be read. */
const FIXED =
  'border-transparent bg-transparent px-0 opacity-100 [&_.chosen]:pe-2 [&_.chosen]:opacity-100 [&_.chosen-remove]:hidden'

type Props = {
  readonly projectId: number
  readonly options: readonly ComboboxOption[]
  readonly label: string
  readonly values: readonly string[]
  /** Of two people called Anna, the one who isn't there comes first. */
  readonly otherEnd: readonly string[]
  readonly disabled: boolean
  readonly autoFocus?: boolean
  /**
   * Receives the whole new selection, not just the key that was added or removed.
   */
  readonly onChange: (keys: string[]) => void
}

/** One side of a relationship. A concept that does not exist yet is made on the spot. */
export function EndpointsField(field: Props) {
  const { projectId, options, label, values, otherEnd, onChange, ...props } = field
  const { t } = useTranslation()
  // Null means that the dialog is closed. The check below is against null, so an empty name would
  // still open it.
  const [newName, setNewName] = useState<string | null>(null)
  // Options already chosen on the other side move to the end but can still be picked. The sort is
  // stable: with B chosen there, A, B, C becomes A, C, B, and the rest stay in their order.
  const offered = useMemo(() => {
    const isThere = ({ value }: ComboboxOption) => otherEnd.includes(String(value))
    return options.toSorted((a, b) => Number(isThere(a)) - Number(isThere(b)))
  }, [options, otherEnd])
  return (
    <>
      <IconMultiCombobox
        {...props}
        options={offered}
        className={props.disabled ? FIXED : undefined}
        closeOnSelect
        isCalledByWord
        aria-label={label}
        placeholder={t('relationships.editor.selectEntityPlaceholder')}
        values={values}
        onChange={keys => onChange(keys.map(String))}
        onCreate={setNewName}
        createActionLabel={t('common.createConcept')}
      />
      {newName !== null && (
        <NewConceptDialog
          projectId={projectId}
          initialName={newName}
          onCreated={id => onChange([...values, documentKey({ type: 'concept', id })])}
          onClose={() => setNewName(null)}
        />
      )}
    </>
  )
}
