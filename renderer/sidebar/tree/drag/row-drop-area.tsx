import { useDroppable } from '@dnd-kit/core'
import { useTranslation } from '@pages/foundation/texts/translate'

/** Takes what is dropped on a folder or type as a whole. Mounted only while something is held over it. */
export function RowDropArea({ id, name }: { readonly id: number; readonly name: string }) {
  const { t } = useTranslation()
  const data = { type: 'tree-parent', place: t('sidebar.drag.into', { name }) }
  const { setNodeRef } = useDroppable({ id: `tree-parent-${id}`, data })
  return <div ref={setNodeRef} className="row-drop-area" data-drop-place />
}
