const LAYER = 'waymark-layer'

/**
 * Where the tour's own elements go to lie above the highlighted one. A modal dialog covers the whole
 * page, so within one they need a popover of their own.
 */
export function getLayerHost(element: Element): Element {
  const dialog = element.closest('dialog[open]')
  if (!dialog) return document.body
  const known = dialog.querySelector<HTMLElement>(`:scope > .${LAYER}`)
  const layer = known ?? document.createElement('div')
  if (!known) {
    layer.className = LAYER
    layer.popover = 'manual'
    dialog.append(layer)
    dialog.addEventListener('close', () => layer.matches(':popover-open') && layer.hidePopover())
  }
  if (!layer.matches(':popover-open')) layer.showPopover()
  return layer
}

export function moveIntoHost(part: Element, host: Element): void {
  if (part.parentElement === host) return
  const before = part.parentElement
  host.append(part)
  removeEmptyLayer(before)
}

export function removePart(part: Element | undefined): void {
  const host = part?.parentElement
  part?.remove()
  removeEmptyLayer(host)
}

const removeEmptyLayer = (host: Element | null | undefined) => {
  if (host?.classList.contains(LAYER) && host.childElementCount === 0) host.remove()
}
