export const HOVER_PREVIEW_WIDTH_PX = 288
const MARGIN_PX = 12
const GAP_PX = 10

/** A row, in window coordinates. */
export type PreviewAnchor = Pick<DOMRect, 'left' | 'right' | 'top' | 'height'>

/** Where the middle of the card's left edge goes: beside the row, on its left where the right has no room. */
export function getHoverPreviewPosition(anchor: PreviewAnchor | null) {
  if (!anchor) return { x: 0, y: 0 }
  const right = anchor.right + GAP_PX
  const hasRoom = right <= window.innerWidth - HOVER_PREVIEW_WIDTH_PX - MARGIN_PX
  const left = Math.max(MARGIN_PX, anchor.left - HOVER_PREVIEW_WIDTH_PX - GAP_PX)
  const middle = anchor.top + anchor.height / 2
  return {
    x: hasRoom ? right : left,
    y: Math.max(MARGIN_PX, Math.min(middle, window.innerHeight - MARGIN_PX)),
  }
}

/** Puts the card's middle there, as far as all of the card stays in the window. Only styles know its height. */
export function toHoverPreviewTransform({ x, y }: { readonly x: number; readonly y: number }) {
  const top = `clamp(${MARGIN_PX}px, ${y}px - 50%, 100vh - ${MARGIN_PX}px - 100%)`
  return `translate(${x}px, ${top})`
}
