import { useDroppable } from '@dnd-kit/core'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type RefObject, useLayoutEffect } from 'react'
import { ROOT_TARGET_ID } from '../tree/drag/drop-targets'

type RootDropTargetProps = { readonly tree: RefObject<HTMLElement | null> }

/** Lets all that is in view of the tree take a drop: beside every row it means the end of the top level. */
export function RootDropTarget({ tree }: RootDropTargetProps) {
  const { t } = useTranslation()
  const data = { type: 'folder', place: t('sidebar.drag.last') }
  const { setNodeRef } = useDroppable({ id: ROOT_TARGET_ID, data })
  useLayoutEffect(() => {
    setNodeRef(tree.current?.closest<HTMLElement>('[data-sidebar-scroll]') ?? null)
    return () => setNodeRef(null)
  }, [tree, setNodeRef])
  return null
}
