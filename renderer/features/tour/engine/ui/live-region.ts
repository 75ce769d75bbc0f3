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
 * Says something to those who don't see it; the same text only once a step. An empty one makes room for
 * the next step, which may have to say the same again.
 */
export function announce({ state }: WaymarkEngine, text: string): void {
  const region = document.querySelector(`.${CLASS}`)
  if (!region || text === state.lastAnnouncement) return
  state.lastAnnouncement = text
  region.textContent = text
}
