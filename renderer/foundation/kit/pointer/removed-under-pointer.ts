/**
 * React derives `onPointerEnter` and `onMouseEnter` from `pointerout` and `mouseout`. The browser fires neither for
 * an element that is removed under the pointer, so the element that is then under it, such as the next row of a list,
 * gets no enter event. This dispatches them from the parent.
 * @workaround react-dom 19.3.1
 */
export function reportRemovedUnderPointer(): void {
  watch('pointer', PointerEvent)
  watch('mouse', MouseEvent)
}

function watch(kind: 'pointer' | 'mouse', BoundaryEvent: typeof MouseEvent): void {
  let left: EventTarget | null = null
  const onOut = ({ target }: MouseEvent) => {
    left = target
  }
  const onOver = (event: MouseEvent) => {
    const { target, relatedTarget } = event
    const isReported = left === relatedTarget
    left = null
    if (isReported || !relatedTarget || relatedTarget === target) return
    const { clientX, clientY } = event
    const { pointerType } = event as PointerEvent
    const details = { bubbles: true, relatedTarget: target, clientX, clientY, pointerType }
    relatedTarget.dispatchEvent(new BoundaryEvent(`${kind}out`, details))
  }
  window.addEventListener(`${kind}out`, onOut, true)
  window.addEventListener(`${kind}over`, onOver, true)
}
