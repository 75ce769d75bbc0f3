import { randomDistinctColor } from '@shared/colors/distinct-colors'
import type { MapPin } from '@shared/maps/map-pin'
import type { Point } from '../geometry/points'

export type MapLayer = 'art' | 'regions'

export type MapTool =
  'brush' | 'eraser' | 'icon' | 'road' | 'text' | 'stampSelect' | 'region' | 'pin' | 'pan'

/** `anchor` is in window coordinates. */
export type PinPopup = { readonly pin: MapPin; readonly anchor: Point }

export type PendingRegionRelationship = Readonly<{
  sourceConceptId: number
  sourceLabel: string
  targetConceptId: number
  targetLabel: string
}>

/** The tool, the selection and the unfinished work on the open map. The side panel follows from it. */
export type ToolState = Readonly<{
  selectedTool: MapTool
  activeMapLayer: MapLayer
  spriteTab: 'edit' | 'list'
  /** The last one has the focus. */
  selectedStampIds: readonly string[]
  selectedTextId: string | null
  /** True after a label was placed: its text field takes the focus. */
  isTyping: boolean
  selectedPathId: string | null
  selectedRegionId: string | null
  selectedPinId: number | null
  regionNodeEditing: boolean
  regionDraftPoints: readonly Point[]
  regionDraftColor: string
  /** The draft's outline is closed and waits for its concept. */
  isRegionPending: boolean
  /** From its second point on the road is in the map, so that undo shortens the draft too. */
  roadDraft: { readonly pathId: string; readonly start: Point } | null
  pendingRelationship: PendingRegionRelationship | null
  relocatingPinId: number | null
  /** `takesKeys` when a key has opened it. */
  pinPreview: (PinPopup & { readonly takesKeys?: true }) | null
  /** The pin whose button takes the focus once it is rendered. */
  pinToFocus: number | null
  pinContextMenu: PinPopup | null
}>

type Change = Partial<ToolState>

export const NOTHING_SELECTED = {
  selectedStampIds: [],
  selectedTextId: null,
  isTyping: false,
  selectedPathId: null,
  selectedRegionId: null,
  selectedPinId: null,
  regionNodeEditing: false,
} as const satisfies Change

export const noRegionDraft = () => ({
  regionDraftPoints: [],
  regionDraftColor: randomDistinctColor(),
  isRegionPending: false,
})

/** Drops all that belongs to one map. */
export const resetMapSelections = () => ({
  ...NOTHING_SELECTED,
  ...noRegionDraft(),
  roadDraft: null,
  pendingRelationship: null,
  relocatingPinId: null,
  pinPreview: null,
  pinToFocus: null,
  pinContextMenu: null,
})

export const initialToolState = (selectedTool: MapTool = 'stampSelect'): ToolState => ({
  selectedTool,
  activeMapLayer: 'art',
  spriteTab: 'edit',
  ...resetMapSelections(),
})

export const selectLayer = (activeMapLayer: MapLayer): Change => ({
  ...resetMapSelections(),
  activeMapLayer,
  selectedTool: 'stampSelect',
})

/**
 * Adjusting and panning serve both layers; every other tool switches to its own. The outline of a region can be longer
 * than the window, so that somebody pans before it is closed.
 */
export function selectTool(state: ToolState, selectedTool: MapTool): Change {
  if (selectedTool === state.selectedTool) return {}
  const servesBoth = selectedTool === 'stampSelect' || selectedTool === 'pan'
  const ownLayer = selectedTool === 'region' || selectedTool === 'pin' ? 'regions' : 'art'
  const { selectedStampIds, selectedRegionId, selectedPinId } = state
  const { regionDraftPoints, regionDraftColor } = state
  const keepsOutline = selectedTool === 'region' || selectedTool === 'pan'
  return {
    ...resetMapSelections(),
    ...(servesBoth && { selectedStampIds, selectedRegionId, selectedPinId }),
    ...(keepsOutline && { regionDraftPoints, regionDraftColor }),
    selectedTool,
    activeMapLayer: servesBoth ? state.activeMapLayer : ownLayer,
    spriteTab: 'edit',
  }
}

/** Selects elements of the art layer in place of all else, ready to be adjusted. */
export const selectArt = (selection: Change): Change => ({
  ...selectLayer('art'),
  ...selection,
})

export const escapeReset = ({ selectedPinId }: ToolState): Change => ({
  ...selectLayer('art'),
  selectedTool: 'pan',
  selectedPinId,
})
