/** Colours for new projects, folders and concept types, far enough apart to tell rows at a glance. */
// biome-ignore format: a palette reads best in rows
export const DISTINCT_COLORS = [
  '#D64545', '#C93D5A', '#E0664C', '#E68A5C', '#D98B45', '#E6A96B', '#E6C97A', '#D6B84C',
  '#CFE68A', '#B7E68A', '#8FBE5A', '#69B85A', '#66C2A5', '#44A890', '#5CC2C2', '#4AA6C2',
  '#6BB7D6', '#5797D1', '#7AA7E6', '#6579D4', '#8C9FE6', '#9B8CE6', '#8063C9', '#C68CE6',
  '#B867D2', '#E68CC6', '#D65BA2', '#E68CAD', '#C95B73',
] as const

export function randomDistinctColor(): string {
  return DISTINCT_COLORS[Math.floor(Math.random() * DISTINCT_COLORS.length)]!
}
