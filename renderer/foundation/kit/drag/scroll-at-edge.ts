/**
 * Dragging only scrolls a list at its very edges. By default it does so within its first and last fifth, and the row
 * that the pointer was led to runs away.
 */
export const SCROLL_AT_EDGE = { threshold: { x: 0.06, y: 0.06 } }
