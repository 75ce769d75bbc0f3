export type Size = { readonly width: number; readonly height: number }

/** The zoom at which a picture fits an area. It is never enlarged for that. */
export function fitZoom(picture: Size | null, area: Size | null): number {
  if (!picture?.width || !area?.width) return 1
  return Math.min(1, area.width / picture.width, area.height / picture.height)
}

export const zoomSteps = (fit: number): number[] =>
  [...new Set([0.25, 0.5, 0.75, fit, 1, 1.25, 1.5, 2, 3, 4])].sort((a, b) => a - b)
