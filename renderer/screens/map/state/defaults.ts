import { blankMap } from '@shared/maps/blank-map'
import type { Point, Size } from '../geometry/points'
import type { MapEditorState, RoadStyle } from './map-state'

export const MIN_MAP_SIDE = 500
export const MAX_MAP_SIDE = 4096

/** The longer side of a stamp at scale 1. */
export const STAMP_SIDE = 70
export const STAMP_SCALES = { min: 0.05, max: 18 }

export const PLAIN_LAND_COLOR = '#9cb26f'

export const TEXT_DEFAULTS = {
  fontFamily: 'Source Serif 4',
  colorHex: '#2b241c',
  strokeColorHex: '#f9f1dc',
  strokeWidth: 2.8,
}

export const archOver = (halfWidth: number): Point[] => [
  { x: -halfWidth, y: 0 },
  { x: 0, y: -0.15 * halfWidth },
  { x: halfWidth, y: 0 },
]

export const REGION_DEFAULTS = {
  colorHex: '#7c5cff',
  opacity: 0.28,
  strokeWidth: 1.6,
  labelFontFamily: 'Inter',
  labelFontSize: 18,
  labelColorHex: '#111827',
  labelStrokeColorHex: '#ffffff',
}

export const ROAD_DEFAULTS: RoadStyle = {
  colorHex: '#9f8159',
  borderColorHex: '#6e4f3d',
  borderWidth: 0,
  lineStyle: 'dashed',
  dashGap: 6,
}

export const defaultMapState: (size?: Size) => MapEditorState = blankMap
