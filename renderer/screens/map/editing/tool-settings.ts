import type { SpriteTints } from '@pages/features/maps/sprites/sprite-definition'
import type { PinTarget } from '@shared/maps/map-pin'
import { ROAD_DEFAULTS, TEXT_DEFAULTS } from '../state/defaults'
import type { MapStamp, MapTextLabel, RoadStyle } from '../state/map-state'

export type CopiedStamp = Omit<MapStamp, 'id'>

/** The settings for the next stroke, stamp, road, label or pin. They are kept when another map is opened. */
export type ToolSettings = Readonly<{
  /** Shared by the terrain brush, the eraser and the road. */
  brushSize: number
  /** A hex colour or the name of a texture. */
  landFill: string
  eraserTarget: 'path' | 'icon'
  /** `null` erases every stamp. */
  eraserIconId: string | null
  selectedIconId: string | null
  iconStampScale: number
  iconStampTints: SpriteTints
  roadStyle: RoadStyle
  draftText: Pick<MapTextLabel, 'text' | 'fontFamily' | 'colorHex'>
  /** The text of the next label until it is placed. */
  unplacedText: string
  pinTarget: PinTarget | null
  pinQuery: string
  stampClipboard: CopiedStamp | null
}>

export const INITIAL_TOOL_SETTINGS: ToolSettings = {
  brushSize: 32,
  landFill: 'parchment',
  eraserTarget: 'icon',
  eraserIconId: null,
  selectedIconId: null,
  iconStampScale: 1.5,
  iconStampTints: {},
  roadStyle: ROAD_DEFAULTS,
  draftText: { text: '', fontFamily: TEXT_DEFAULTS.fontFamily, colorHex: TEXT_DEFAULTS.colorHex },
  unplacedText: '',
  pinTarget: null,
  pinQuery: '',
  stampClipboard: null,
}
