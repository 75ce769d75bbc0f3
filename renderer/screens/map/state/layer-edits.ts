import type { MapEditorState, MapElements } from './map-state'

export type MapEdit = (state: MapEditorState) => MapEditorState
export type ElementLayer = keyof MapElements
export type ElementOf<Layer extends ElementLayer> = MapElements[Layer][number]

export const editLayer =
  <Layer extends ElementLayer>(
    layer: Layer,
    change: (elements: readonly ElementOf<Layer>[]) => readonly ElementOf<Layer>[],
  ): MapEdit =>
  state => ({ ...state, layers: { ...state.layers, [layer]: change(state.layers[layer]) } })

export const addElement = <Layer extends ElementLayer>(layer: Layer, element: ElementOf<Layer>) =>
  editLayer(layer, elements => [...elements, element])

export const changeElements = <Layer extends ElementLayer>(
  layer: Layer,
  ids: readonly (string | null)[],
  change: (element: ElementOf<Layer>) => ElementOf<Layer>,
) =>
  editLayer(layer, elements => elements.map(each => (ids.includes(each.id) ? change(each) : each)))

export const patchElements = <Layer extends ElementLayer>(
  layer: Layer,
  ids: readonly (string | null)[],
  patch: Partial<ElementOf<Layer>>,
) => changeElements(layer, ids, element => ({ ...element, ...patch }))

export const removeElements = (layer: ElementLayer, ids: readonly (string | null)[]) =>
  editLayer(layer, elements => elements.filter(({ id }) => !ids.includes(id)))

export const byId = <Element extends { readonly id: string }>(
  elements: readonly Element[],
  id: string | null | undefined,
) => elements.find(element => element.id === id)

export type ReorderAction = 'bringForward' | 'sendBackward' | 'bringToFront' | 'sendToBack'

/** The end of the list is the top. `null` when the element is missing or cannot move that way. */
export function reorderLayerItem<Element extends { readonly id: string }>(
  elements: readonly Element[],
  id: string,
  action: ReorderAction,
): Element[] | null {
  const from = elements.findIndex(element => element.id === id)
  const to = {
    bringForward: from + 1,
    sendBackward: from - 1,
    bringToFront: elements.length - 1,
    sendToBack: 0,
  }[action]
  if (from < 0 || to === from || !elements[to]) return null
  return elements.toSpliced(from, 1).toSpliced(to, 0, elements[from]!)
}
