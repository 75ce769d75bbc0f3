/*
 * Groups the flat lists of types and concepts into children by parent and hands them to the
 * generic item tree, which draws each through the concept row. Settings and actions that the rows
 * share travel through a context, while the key of the row being renamed goes to the tree alone. A
 * drop comes back as a parent and an index and is sent on as a move, with failures reported to the
 * user.
 */
import { useSurface } from '@pages/foundation/concepts/concept-style'
import {
  type ConceptType,
  useMoveInConceptTree,
} from '@pages/foundation/data/concepts/concept-types'
import type { ConceptRow } from '@pages/foundation/data/concepts/concepts'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtomValue, useSetAtom } from 'jotai'
import { useMemo, useRef, useState } from 'react'
import { useFolderColors } from '../tree/folder-colors'
import { ItemTree } from '../tree/item-tree'
import { openTypesAtom, setTypeOpenAtom } from '../tree/open-folders'
import { treeItemKey } from '../tree/tree-item'
import { ConceptTreeContext, type ConceptTreeContextValue } from './concept-tree-context'
import { groupConceptTreeItems } from './concept-tree-items'
import { ConceptTreeRow } from './concept-tree-row'

/**
 * These options are taken from the context's own type, as they are passed on to the rows
 * unchanged.
 */
type Props = Pick<
  ConceptTreeContextValue,
  'projectId' | 'listStyle' | 'isPreviewed' | 'areAllExcluded' | 'openTypeDialog'
> & {
  readonly types: readonly ConceptType[]
  readonly concepts: readonly ConceptRow[]
  /**
   * The type that was saved last, or undefined before the first save.
   */
  readonly newTypeId?: number
}

/** The world as a tree of types and concepts. */
export function ConceptTree({ types, concepts, newTypeId, ...options }: Props) {
  const { projectId, listStyle, isPreviewed, areAllExcluded, openTypeDialog } = options
  const { t } = useTranslation()
  const tree = useRef<HTMLDivElement>(null)
  // The key stays out of the context; otherwise each start or end of a rename would rerender all
  // rows that read it. Rows get only the setter.
  const [renamingKey, rename] = useState<string | null>(null)
  // Grouped anew only when one of the two lists is a new array, so a rename or a change of look
  // reuses the same map.
  const items = useMemo(() => groupConceptTreeItems(types, concepts), [types, concepts])
  const setTypeOpen = useSetAtom(setTypeOpenAtom)
  const surface = useSurface('secondary-sidebar')
  const colors = useFolderColors('secondary-sidebar')
  const { mutate: move } = useMoveInConceptTree(projectId)
  // The value must keep its identity between renders, or the rows' memo would not help. The rename
  // setter is missing from the dependencies because React keeps a state setter the same.
  const context = useMemo<ConceptTreeContextValue>(
    () => ({
      projectId,
      surface,
      colors,
      listStyle,
      isPreviewed,
      areAllExcluded,
      setTypeOpen,
      rename,
      openTypeDialog,
    }),
    [
      projectId,
      surface,
      colors,
      listStyle,
      isPreviewed,
      areAllExcluded,
      setTypeOpen,
      openTypeDialog,
    ],
  )
  // Keys are built from kind and id together, since a type and a concept may have the same number.
  // In a move, a null parent means the top level.
  return (
    <ConceptTreeContext value={context}>
      <ItemTree
        ref={tree}
        label={t('common.concepts')}
        items={items}
        containerType="concept-type"
        openIds={useAtomValue(openTypesAtom)}
        setOpen={setTypeOpen}
        newKey={newTypeId === undefined ? undefined : treeItemKey('concept-type', newTypeId)}
        renamingKey={renamingKey}
        rename={rename}
        onMove={({ itemType, id }, { parentId, index }) =>
          move({ itemType, id, parentTypeId: parentId, index }, { onError: reportFailure })
        }
        renderRow={props => <ConceptTreeRow {...props} />}
      />
    </ConceptTreeContext>
  )
}
