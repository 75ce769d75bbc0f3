import { colorForSurface, useSurface } from '@pages/foundation/concepts/concept-style'
import { useThemeTokenValue } from '@pages/foundation/kit/watch/theme-changes'
import { cssColorToHex } from '@pages/foundation/themes/page-colors'
import { compositeOver } from '@themes/color/contrast'
import { hexToRgba, rgbToHex } from '@themes/color/hex'
import { useMemo } from 'react'

export type GraphColors = ReturnType<typeof useGraphColors>

/** The theme as plain hex colours: a canvas knows no custom properties. */
export function useGraphColors() {
  const background = useSurface('background')
  const text = useThemeTokenValue('foreground')
  const muted = useThemeTokenValue('muted-foreground')
  const active = useThemeTokenValue('storygraph-active')
  return useMemo(() => {
    const plain = cssColorToHex(muted)
    return {
      background,
      text: cssColorToHex(text),
      active: cssColorToHex(active),
      /** A colour of the writer's in a shade that shows on the background. */
      readable: (color: string | null | undefined) => colorForSurface(color, background) ?? plain,
      /** Opaque, so that lines do not show through a node. */
      tint: (color: string, strength: number) =>
        rgbToHex(compositeOver({ ...hexToRgba(color)!, a: strength }, hexToRgba(background)!)),
    }
  }, [background, text, muted, active])
}
