import { type DragEvent, useRef, useState } from 'react'
import { useReorderProjects } from '../data/use-reorder-projects'

export type BookReorder = ReturnType<typeof useBookReorder>

/** Reorders the archive, by the browser's own drag and drop or a step at a time. */
export function useBookReorder(books: readonly { readonly id: number }[]) {
  const { mutate, isPending } = useReorderProjects()
  const draggedId = useRef<number>(null)
  const [lastPlace, setLastPlace] = useState<number | null>(null)
  const ids = books.map(({ id }) => id)
  const canMove = (id: number, index: number) =>
    !isPending && ids[index] !== undefined && ids[index] !== id
  const move = (id: number, index: number) =>
    mutate({
      projectIds: ids.filter(other => other !== id).toSpliced(index, 0, id),
      archived: true,
    })
  return {
    /** Where the last book was moved to by its menu, counted from 1. */
    lastPlace,
    /** The action that moves a book by one place; none when it cannot go there. */
    step(id: number, by: -1 | 1) {
      const index = ids.indexOf(id) + by
      if (!canMove(id, index)) return undefined
      return () => {
        move(id, index)
        setLastPlace(index + 1)
      }
    },
    dragProps: (id: number) => ({
      draggable: !isPending,
      onDragStart: () => {
        draggedId.current = id
      },
      onDragEnd: () => {
        draggedId.current = null
      },
      onDragOver: (event: DragEvent) => draggedId.current !== null && event.preventDefault(),
      onDrop: () => {
        const [dragged, index] = [draggedId.current, ids.indexOf(id)]
        if (dragged !== null && canMove(dragged, index)) move(dragged, index)
      },
    }),
  }
}
