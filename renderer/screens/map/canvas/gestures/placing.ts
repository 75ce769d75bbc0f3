import { translate } from '@pages/foundation/texts/translate'
import { clamp } from '@shared/utils/clamp'
import { withRoom } from '../../drawing/text-layout'
import type { MapEditor } from '../../editing/map-editor'
import { NOTHING_SELECTED, selectArt } from '../../editing/tool-state'
import { distance, type Point } from '../../geometry/points'
import { addElement, byId, patchElements } from '../../state/layer-edits'
import { normalizeMapTextLabel } from '../../state/read-elements'
import { nodeAt } from '../hit-tests'
import type { Gesture, Surface } from '../surface'

/** Closer than this, in map pixels, a press is the second half of a double click. */
const MIN_POINT_DISTANCE = 0.72
const NEW_LABEL_SIZE = 32

export const roadWidthOf = (brushSize: number) => clamp(brushSize / 10, 0.35, 8)

/** The points of the road that is being drawn. */
export function roadDraftPoints({ document, tools }: MapEditor): readonly Point[] {
  const draft = tools.get().roadDraft
  if (!draft) return []
  return byId(document.map.layers.paths, draft.pathId)?.points ?? [draft.start]
}

/** Each point from the second on is an undo step. */
export function addRoadPoint(editor: MapEditor, point: Point): void {
  const { document, tools, settings } = editor
  const id = tools.get().roadDraft?.pathId
  const earlier = roadDraftPoints(editor)
  if (!id) {
    tools.set({ ...NOTHING_SELECTED, roadDraft: { pathId: crypto.randomUUID(), start: point } })
    return
  }
  if (distance(point, earlier.at(-1)!) < MIN_POINT_DISTANCE) return
  const { brushSize, roadStyle } = settings.get()
  const points = [...earlier, point]
  const road = { id, kind: 'road', width: roadWidthOf(brushSize), points, ...roadStyle }
  document.edit(earlier.length > 1 ? patchElements('paths', [id], road) : addElement('paths', road))
  tools.set({ selectedPathId: id })
}

/** A press on the first of three or more points closes the outline. */
export function addRegionPoint(surface: Surface, point: Point): void {
  const points = surface.tools.get().regionDraftPoints
  const index = nodeAt(surface, points, point)
  if (index === 0 && points.length >= 3) surface.tools.set({ isRegionPending: true })
  if (index < 0) surface.tools.set({ ...NOTHING_SELECTED, regionDraftPoints: [...points, point] })
}

/** After the click the writer types the label's text. */
export function placeLabel(
  { document, tools, settings, measurer }: Surface,
  point: Point,
): Gesture {
  const draft = settings.get().draftText
  const empty = normalizeMapTextLabel({
    ...draft,
    ...point,
    id: crypto.randomUUID(),
    text: '',
    scale: 1,
    rotation: 0,
    fontSize: NEW_LABEL_SIZE,
  })!
  const text = draft.text.trim() || translate('mapEditor.labels.newLabel')
  document.edit(addElement('text', withRoom(measurer, empty, { ...empty, text })))
  settings.set({ unplacedText: '' })
  return { release: () => tools.set(selectArt({ selectedTextId: empty.id, isTyping: true })) }
}
