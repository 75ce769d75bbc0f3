import { storeMapText } from '@pages/foundation/data/maps/maps'
import type { QueryClient } from '@tanstack/react-query'
import { loadImage } from '../drawing/canvases'
import type { MapView } from '../geometry/view'
import { type Land, type Stroke, withStroke } from '../land/land'
import { LandEncoder } from '../land/land-encoder'
import { loadLand } from '../land/load-land'
import type { MapEdit } from '../state/layer-edits'
import type { MapEditorState } from '../state/map-state'
import { mapTextPieces } from '../state/map-text'
import { MapAutosave } from './map-autosave'
import { type Drawing, isSameDrawing, MapHistory } from './map-history'
import { reportAs } from './report-map-failure'
import { Store } from './store'
import { StoredPins } from './stored-pins'

export type StoredMap = {
  readonly id: number
  readonly project_id: number
  readonly name: string
  readonly editor_state: string | null
  readonly image_url: string | null
}

type DocumentState = Drawing & {
  readonly storedLand: Land | 'loading' | 'unreadable'
  readonly canUndo: boolean
  readonly canRedo: boolean
}

/** One open map with its undo history and its autosave. All of it is tied to this map's id. */
export class MapDocument extends Store<DocumentState> {
  readonly id: number
  readonly projectId: number
  readonly autosave: MapAutosave
  /** The picture that the map is drawn on, if it has one that can be read. */
  readonly baseImage: Promise<HTMLImageElement | undefined>
  name: string
  private readonly history = new MapHistory()
  private readonly landEncoder = new LandEncoder()
  private readonly pins: StoredPins
  private readonly loading: Promise<Land>
  private runningPinChanges = 0

  constructor(map: StoredMap, state: MapEditorState, client: QueryClient) {
    super({ state, painted: null, storedLand: 'loading', canUndo: false, canRedo: false })
    this.id = map.id
    this.projectId = map.project_id
    this.name = map.name
    this.baseImage = loadBaseImage(map.image_url)
    this.pins = new StoredPins(client, map.id, map.project_id)
    this.autosave = new MapAutosave(map.id, map.editor_state, {
      name: () => this.name,
      serialize: () => this.serialize(),
      write: pieces => storeMapText(client, map.id, pieces),
    })
    this.loading = loadLand(state)
    this.loading.then(
      storedLand => {
        this.landEncoder.startFrom(storedLand, state.layers)
        this.set({ storedLand })
      },
      () => this.set({ storedLand: 'unreadable' }),
    )
  }

  get map(): MapEditorState {
    return this.get().state
  }

  /** `undefined` while the stored land is loading, or if it cannot be read. */
  get land(): Land | undefined {
    const { painted, storedLand } = this.get()
    return painted ?? (typeof storedLand === 'string' ? undefined : storedLand)
  }

  /** Rejects if the stored land cannot be read. */
  async loadedLand(): Promise<Land> {
    return this.land ?? this.loading
  }

  /** One undo step; with `gesture`, one for all edits of that name until `endGesture`. */
  edit(change: MapEdit, gesture?: string): void {
    this.commit({ state: change(this.map), painted: this.get().painted }, gesture)
  }

  endGesture = (): void => {
    this.history.endGesture()
    this.publish()
  }

  paint(stroke: Stroke): void {
    if (this.land) this.commit({ state: this.map, painted: withStroke(this.land, stroke) })
  }

  /** Stored with the map, but no undo step. */
  setPreferences(preferences: Partial<Pick<MapEditorState, 'view' | 'tooling'>>): void {
    this.set({ state: { ...this.map, ...preferences } })
    this.autosave.noteChange('view')
  }

  /** Starts no save: opening a map must not write to the database. */
  fitView(view: MapView): void {
    this.set({ state: { ...this.map, view } })
  }

  /** Runs a request that changes this map's pins, as one undo step. */
  async changePins<Result>(request: () => Promise<Result>): Promise<Result> {
    this.runningPinChanges += 1
    try {
      return await this.pins.change(request, (before, after) => {
        this.history.record({ pins: before }, { pins: after })
        this.publish()
      })
    } finally {
      this.runningPinChanges -= 1
    }
  }

  undo = () => this.travel('undo')
  redo = () => this.travel('redo')

  private async travel(direction: 'undo' | 'redo'): Promise<void> {
    // A pin on its way is the latest step, and is not in the history yet.
    if (this.runningPinChanges > 0) await this.pins.settled()
    const checkpoint = this.history[direction]()
    if (!checkpoint) return this.publish()
    if ('pins' in checkpoint) {
      this.publish()
      return this.pins.restore(checkpoint.pins).catch(reportAs('mapTools.syncPinsFailed'))
    }
    const { view, tooling } = this.map
    this.publish({ ...checkpoint, state: { ...checkpoint.state, view, tooling } })
    this.autosave.noteChange('edit')
  }

  private async serialize(): Promise<readonly string[]> {
    const { state, painted } = this.get()
    return mapTextPieces(state, painted && (await this.landEncoder.encode(painted)))
  }

  private commit(after: Drawing, gesture?: string): void {
    const before = { state: this.map, painted: this.get().painted }
    if (isSameDrawing(before, after)) return
    this.history.record(before, after, gesture)
    this.publish(after)
    this.autosave.noteChange('edit')
  }

  private publish(drawing?: Drawing): void {
    this.set({ ...drawing, canUndo: this.history.canUndo, canRedo: this.history.canRedo })
  }
}

const loadBaseImage = async (url: string | null) =>
  url ? loadImage(url).catch(() => undefined) : undefined
