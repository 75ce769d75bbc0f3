/*
 * Draws what lies behind the text of a snippet: a colour or gradient, a picture and an ornament.
 * All sizes are derived from the canvas, so its width and height must be set beforehand. The fill
 * covers the whole canvas and therefore has to come first. Picture and ornament change the state
 * of the context and put it back when done.
 */
import { SNIPPET_GRADIENT_DIRECTIONS, type SnippetTheme } from '../snippet-theme'

type Context = CanvasRenderingContext2D

export function paintSnippetBackground(context: Context, theme: SnippetTheme): void {
  const { width, height } = context.canvas
  context.fillStyle =
    theme.backgroundMode === 'solid' ? theme.backgroundColor : gradientOf(context, theme)
  context.fillRect(0, 0, width, height)
}

function gradientOf(context: Context, theme: SnippetTheme) {
  const { width, height } = context.canvas
  // The directions are fractions of the canvas, multiplied by its width and height below, so one
  // table serves all formats.
  const [x0, y0, x1, y1] = SNIPPET_GRADIENT_DIRECTIONS[theme.gradientDirection]
  // On a canvas of 1000 by 1000 the radii are 80 and 700. The inner circle sits a little higher
  // than the outer one, at 420 instead of 500.
  const [inner, outer] = [Math.min(width, height) * 0.08, Math.max(width, height) * 0.7]
  const gradient =
    theme.gradientType === 'radial'
      ? context.createRadialGradient(width / 2, height * 0.42, inner, width / 2, height / 2, outer)
      : context.createLinearGradient(x0 * width, y0 * height, x1 * width, y1 * height)
  gradient.addColorStop(0, theme.gradientFrom)
  gradient.addColorStop(1, theme.gradientTo)
  return gradient
}

export function drawSnippetBackgroundImage(
  context: Context,
  image: HTMLImageElement,
  theme: SnippetTheme,
): void {
  const { canvas } = context
  const blur = theme.backgroundImageBlur
  const ratios = [canvas.width / image.width, canvas.height / image.height]
  // For a canvas of 1000 by 1000 and an image of 2000 by 1000 the ratios are 0.5 and 1. `cover`
  // takes 1 and cuts off the sides, `contain` takes 0.5 and leaves bands, `auto` keeps the image's
  // own pixels.
  const fit = { cover: Math.max(...ratios), contain: Math.min(...ratios), auto: 1 }[
    theme.backgroundImageSize
  ]
  // a little larger when blurred, or the edges would fade
  const scale = fit * theme.backgroundImageZoom * (blur > 0 ? 1.03 : 1)
  const [width, height] = [image.width * scale, image.height * scale]
  // The position is a share of the free space, which is negative when the image is larger. With
  // 1500 on a canvas of 1000, position 0 gives 0, 50 gives -250 and 100 gives -500, so the edges
  // still meet.
  const x = ((canvas.width - width) * theme.backgroundImagePositionX) / 100
  const y = ((canvas.height - height) * theme.backgroundImagePositionY) / 100
  // Without save and restore, the opacity and blur would also apply to whatever is drawn next.
  context.save()
  context.globalAlpha = theme.backgroundImageOpacity
  context.filter = blur > 0 ? `blur(${blur}px)` : 'none'
  context.drawImage(image, x, y, width, height)
  context.restore()
}

/** The ornament is drawn for the top, or the top left corner, and mirrored to its other places. */
export function drawSnippetDecoration(
  context: Context,
  image: HTMLImageElement,
  theme: SnippetTheme,
): void {
  const { width, height } = context.canvas
  const { decorationPlacement: placement, decorationScale: scale } = theme
  const margin = Math.round(Math.min(width, height) * 0.06)
  const isInCorners = placement.endsWith('corners')
  // On a canvas of 1000 by 1500 at scale 1 this is 280 in a corner and 680 in the middle. The
  // height follows from the image's proportions.
  const ownWidth = Math.round((isInCorners ? Math.min(width, height) * 0.28 : width * 0.68) * scale)
  const ownHeight = Math.round((ownWidth * image.height) / image.width)
  const left = isInCorners ? margin : Math.round((width - ownWidth) / 2)
  const isAtTop = !placement.startsWith('bottom')
  // `corners` alone means top and bottom both. A placement that begins with `bottom` is at the
  // bottom only.
  const isAtBottom = placement === 'corners' || placement.includes('bottom')
  context.save()
  context.globalAlpha = theme.decorationOpacity
  // A frame is stretched to the canvas, whatever its own proportions, and ignores the scale.
  // Taking 1.2 margins off each side length leaves 0.6 on either side.
  if (placement === 'frame') {
    context.drawImage(
      image,
      margin * 0.6,
      margin * 0.6,
      width - margin * 1.2,
      height - margin * 1.2,
    )
  } else {
    for (const flipY of [...(isAtTop ? [1] : []), ...(isAtBottom ? [-1] : [])]) {
      for (const flipX of isInCorners ? [1, -1] : [1]) {
        // A factor of -1 mirrors and the shift brings the result back into view: on a width of
        // 1000, x = 60 lands at 940. `setTransform` replaces the former matrix, so no pass builds
        // on the one before.
        context.setTransform(flipX, 0, 0, flipY, flipX < 0 ? width : 0, flipY < 0 ? height : 0)
        context.drawImage(image, left, margin, ownWidth, ownHeight)
      }
    }
  }
  context.restore()
}
