/*
 * Turns a step's `allowedElements` option into the visible elements it stands for, marks them with
 * a class and stores them in `state`, which the overlay and the Tab trap read. The option is
 * resolved anew on page changes or through `state.syncAllowedElements`, and an abort clears
 * classes and list.
 */
import { onPageChange } from '../document-changes'
import { stepOption } from '../options'
import type { ElementsSource, WaymarkEngine, WaymarkStep } from '../types'
import { redrawOverlay } from './overlay'

const CLASS = 'waymark-allowed-element'

/**
 * A function may return any other kind of source and an array may hold several, so both come back
 * through here.
 */
function resolve(source: ElementsSource | null | undefined): readonly Element[] {
  if (!source) return []
  if (typeof source === 'string') return [...document.querySelectorAll(source)]
  if (typeof source === 'function') return resolve(source())
  return source instanceof Element ? [source] : source.flatMap(resolve)
}

const areSame = (one: readonly Element[], other: readonly Element[]) =>
  one.length === other.length && one.every((element, at) => element === other[at])

/** Cuts holes into the overlay for elements that stay usable, and updates them when they are added or removed. */
export function trackAllowedElements(
  engine: WaymarkEngine,
  step: WaymarkStep,
  signal: AbortSignal,
): void {
  const { state, config } = engine
  const source = stepOption(config, step, 'allowedElements')
  if (!source) return
  const use = (elements: readonly Element[]) => {
    const before = state.allowedElements ?? []
    for (const element of before) {
      if (!elements.includes(element)) element.classList.remove(CLASS)
    }
    for (const element of elements) element.classList.add(CLASS)
    state.allowedElements = elements
  }
  const look = () => {
    const elements = resolve(source).filter(element => element.checkVisibility())
    if (!areSame(elements, state.allowedElements ?? [])) use(elements)
    // Redrawn even when the list is the same, since its elements may have moved or changed size.
    redrawOverlay(engine)
  }
  look()
  state.syncAllowedElements = look
  onPageChange(look, signal)
  signal.addEventListener('abort', () => {
    use([])
    // A later step may have stored its own function by now, and that one has to stay.
    if (state.syncAllowedElements === look) state.syncAllowedElements = undefined
  })
}
