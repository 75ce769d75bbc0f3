import { useDndMonitor } from '@dnd-kit/core'
import { scrollAreaOf } from '@pages/foundation/kit/scrolling/use-rows-in-view'
import { type RefObject, useEffect, useLayoutEffect, useState } from 'react'
import type { TreeRow } from '../tree-rows'
import {
  type Carrying,
  type DropPlace,
  isSamePlace,
  nextPlace,
  ownPlace,
  type PointInRow,
  placeAtPoint,
} from './drop-places'

type Point = { readonly clientX: number; readonly clientY: number }

/** Without a pointer the row is carried by keyboard. */
type Drag = { readonly key: string; readonly pointer?: Point }

type ChangePlace<Item> = (
  change: (place: DropPlace<Item> | undefined) => DropPlace<Item> | undefined,
) => void

const STEPS: Readonly<Record<string, 1 | -1>> = {
  ArrowDown: 1,
  ArrowRight: 1,
  ArrowUp: -1,
  ArrowLeft: -1,
}

/**
 * Where a dragged row would land in this tree. Only that place is a droppable: dnd-kit measures all droppables again
 * whenever one is added or removed, which would happen with each row that scrolls into view.
 */
export function useDropPlace<Item>(
  tree: RefObject<HTMLElement | null>,
  rows: readonly TreeRow<Item>[],
  rowOf: (key: string) => TreeRow<Item> | undefined,
) {
  const [drag, setDrag] = useState<Drag>()
  const [place, setPlace] = useState<DropPlace<Item>>()
  const end = () => {
    setDrag(undefined)
    setPlace(undefined)
  }
  useDndMonitor({
    onDragStart: ({ active, activatorEvent }) => {
      const key = String(active.id)
      const carried = rowOf(key)
      if (!carried) return
      setDrag({ key, pointer: activatorEvent instanceof MouseEvent ? activatorEvent : undefined })
      setPlace(ownPlace({ rows, carried }))
    },
    onDragEnd: end,
    onDragCancel: end,
  })

  const carried = drag && rowOf(drag.key)
  useEffect(() => {
    if (!carried || !tree.current) return
    const over = new AbortController()
    const carrying = { rows, carried }
    if (drag?.pointer) followPointer(tree.current, carrying, drag.pointer, setPlace, over.signal)
    else followKeys(tree.current, carrying, setPlace, over.signal)
    return () => over.abort()
  }, [tree, rows, carried, drag])

  useLayoutEffect(() => {
    if (!place || drag?.pointer) return
    tree.current?.querySelector('[data-drop-place]')?.scrollIntoView({ block: 'nearest' })
  }, [tree, place, drag])
  return place
}

function followKeys<Item>(
  tree: HTMLElement,
  carrying: Carrying<Item>,
  changePlace: ChangePlace<Item>,
  signal: AbortSignal,
) {
  const onKeyDown = (event: KeyboardEvent) => {
    const step = STEPS[event.key]
    if (!step) return
    event.preventDefault()
    changePlace(place => place && nextPlace(carrying, place, step))
  }
  tree.addEventListener('keydown', onKeyDown, { signal })
}

function followPointer<Item>(
  tree: HTMLElement,
  carrying: Carrying<Item>,
  start: Point,
  changePlace: ChangePlace<Item>,
  signal: AbortSignal,
) {
  let pointer = start
  const look = () => {
    const point = findRowAt(tree, pointer)
    const next = point && placeAtPoint(carrying, point)
    changePlace(place => (isSamePlace(place, next) ? place : next))
  }
  const onMove = (event: PointerEvent) => {
    pointer = event
    look()
  }
  window.addEventListener('pointermove', onMove, { signal })
  scrollAreaOf(tree)?.addEventListener('scroll', look, { signal })
}

const isIn = (element: Element, { clientX, clientY }: Point) => {
  const { left, right, top, bottom } = element.getBoundingClientRect()
  return clientX >= left && clientX <= right && clientY >= top && clientY <= bottom
}

/** Above the tree that is its first row, below it the last; in other sections and beside the sidebar there is none. */
function findRowAt(tree: HTMLElement, point: Point): PointInRow | undefined {
  const area = scrollAreaOf(tree)
  if (!area || !isIn(area, point)) return undefined
  if ([...area.children].some(section => !section.contains(tree) && isIn(section, point))) {
    return undefined
  }
  const { clientX, clientY } = point
  const rows = [...tree.querySelectorAll<HTMLElement>('[data-index]')]
  const row = rows.find(each => each.getBoundingClientRect().bottom > clientY) ?? rows.at(-1)
  if (!row) return undefined
  const { left, top, height } = row.getBoundingClientRect()
  return { at: Number(row.dataset.index), x: clientX - left, y: clientY - top, height }
}
