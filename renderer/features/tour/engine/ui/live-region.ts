import type { WaymarkEngine } from '../types'

const CLASS = 'waymark-live-region'

export function addLiveRegion(): HTMLElement {
  const region = document.createElement('div')
  region.className = `${CLASS} sr-only`
  region.ariaLive = 'polite'
  region.ariaAtomic = 'true'
  document.body.append(region)
  return region
}

/**
 * Announces a text to screen readers, the same text only once per step. An empty text resets this, since the next
 * step may have to repeat it.
 */
export function announce({ state }: WaymarkEngine, text: string): void {
  const region = document.querySelector(`.${CLASS}`)
  if (!region || text === state.lastAnnouncement) return
  state.lastAnnouncement = text
  region.textContent = text
}
