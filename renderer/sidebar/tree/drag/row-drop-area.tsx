import { useDroppable } from '@dnd-kit/core'

type RowDropAreaProps = {
  readonly id: string | number
  readonly data: Readonly<Record<string, unknown>>
}

/** Takes what is dropped on a row as a whole. It lies over the row only while something is held over it. */
export function RowDropArea({ id, data }: RowDropAreaProps) {
  const { setNodeRef } = useDroppable({ id, data })
  return <div ref={setNodeRef} className="row-drop-area" data-drop-place />
}
