/*
 * Draws the overview's decorative background from the shared background query: the mountains, the
 * chosen picture, or nothing while the query has no data.
 */
import { useOverviewBackground } from '@pages/foundation/data/library/library-decoration'
import { backgroundImageStyle } from '@pages/foundation/kit/background/background-image-style'
import { resolveOverviewBackgroundMode } from './background-mode'
import './mountains.css'
import './picture-backdrop.css'

export function OverviewBackdrop() {
  const { data: background } = useOverviewBackground()
  if (!background) return null
  const mode = resolveOverviewBackgroundMode(background)
  if (mode === 'mountains') return <div aria-hidden="true" className="mountains-backdrop" />
  // The mode can be 'image' while no picture is set; that case draws nothing, just like 'none'.
  if (mode === 'none' || !background.image) return null
  const style = backgroundImageStyle({ ...background.settings, imageUrl: background.image.url })
  return <div aria-hidden="true" className="picture-backdrop" style={style} />
}
