/**
 * Makes a data URL of SVG markup, encoded so that a “#” in it does not start a fragment.
 */
export const svgDataUrl = (svg: string) =>
  `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`
