/**
 * React learns from `pointerout` and `mouseout` what the pointer has left and entered. The browser sends neither
 * for an element that was removed under the pointer, so that what the pointer comes to next would not know of
 * it: the next row of a list, for example, would not show its actions. This sends them from what stood around it.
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
