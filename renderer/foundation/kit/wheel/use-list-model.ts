import { useLayoutEffect, useMemo, useReducer, useState } from 'react'
import { flushSync } from 'react-dom'
import { DetentListModel } from './list-model'
import { type DetentListProps, deriveListShape, keyOf } from './list-shape'

/** One list model for the life of the component, attached to `root` and fed every render's props. */
export function useListModel<Item>(props: DetentListProps<Item>, root: HTMLElement | null) {
  const { items, getKey, dir } = props
  const keys = useMemo(
    () => items.map((item, index) => keyOf(item, index, getKey)),
    [items, getKey],
  )
  const shape = deriveListShape(props, keys)
  const [, render] = useReducer((count: number) => count + 1, 0)
  // Rows of a moving wheel must exist in the frame that shows them.
  const [model] = useState(
    () => new DetentListModel(shape, isUrgent => (isUrgent ? flushSync(render) : render())),
  )
  const isRtl = useMemo(
    () => (dir ?? (root && getComputedStyle(root).direction)) === 'rtl',
    [dir, root],
  )

  useLayoutEffect(() => model.commit(shape, isRtl))
  useLayoutEffect(() => (root ? model.engine.attach(root) : undefined), [model, root])
  return { model, shape, isRtl }
}
