/** Three greys, then once around the circle of hues. */
export const PRESET_COLORS = [
  '#262626',
  '#8C8C8C',
  '#F5F5F5',
  '#D64545',
  '#E0664C',
  '#E68A5C',
  '#E6A96B',
  '#E6C97A',
  '#E6DC8A',
  '#CFE68A',
  '#B7E68A',
  '#8FD98F',
  '#66C2A5',
  '#5CC2C2',
  '#6BB7D6',
  '#7AA7E6',
  '#8C9FE6',
  '#9B8CE6',
  '#B08CE6',
  '#C68CE6',
  '#D98CE0',
  '#E68CC6',
  '#E68CAD',
  '#E68C95',
] as const

export const MAX_RECENT_COLORS = 7
