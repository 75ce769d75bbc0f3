import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { mapKeys } from '@pages/foundation/data/maps/map-keys'
import { type MapPin, targetKey } from '@shared/maps/map-pin'
import type { QueryClient } from '@tanstack/react-query'

type Pins = readonly MapPin[]

const notesOf = (pins: Pins) =>
  pins.flatMap(({ pin_type, ref_id }) => (pin_type === 'note' ? ref_id : [])).join()

/** Writes the pins of one map, one change after another, and keeps their query current. */
export class StoredPins {
  private chain: Promise<unknown> = Promise.resolve()

  constructor(
    private readonly client: QueryClient,
    private readonly mapId: number,
    private readonly projectId: number,
  ) {}

  /** Resolves when all changes asked for so far have ended. */
  settled = () => this.chain

  /** Both lists come from the database: a stale cache must never become an undo step. */
  change<Result>(request: () => Promise<Result>, onChanged: (before: Pins, after: Pins) => void) {
    return this.enqueue(async () => {
      const before = await window.api.getMapPins(this.mapId)
      const result = await request()
      const after = await window.api.getMapPins(this.mapId)
      this.show(after)
      onChanged(before, after)
      return result
    })
  }

  /** Brings back a list of pins, without those whose concept or note has been deleted since. */
  restore(pins: Pins): Promise<void> {
    return this.enqueue(async () => {
      const targets = await this.allowedTargets(pins)
      const restorable = pins.filter(pin => targets.has(targetKey(pin)))
      this.show(await window.api.reconcileMapPins(this.mapId, restorable))
    })
  }

  private async allowedTargets(wanted: Pins): Promise<ReadonlySet<string>> {
    const pinned = new Set((await window.api.getMapPins(this.mapId)).map(targetKey))
    if (wanted.every(pin => pinned.has(targetKey(pin)))) return pinned
    const concepts = await window.api.getConceptsByProject(this.projectId)
    const notes = await window.api.getNotesByProject(this.projectId)
    // a note that only its pin showed went with it, and comes back with it
    const deleted = await window.api.getDeletedItems(this.projectId)
    const withoutPlace = deleted.filter(
      ({ type, meta }) => type === 'note' && meta?.has_place === false,
    )
    return new Set([
      ...pinned,
      ...concepts.map(row => targetKey({ pin_type: 'concept', ref_id: row.concepts.id })),
      ...[...notes, ...withoutPlace].map(({ id }) => targetKey({ pin_type: 'note', ref_id: id })),
    ])
  }

  private show(pins: Pins): void {
    const key = mapKeys.mapPins(this.mapId)
    const before = notesOf(this.client.getQueryData<Pins>(key) ?? [])
    this.client.setQueryData(key, pins)
    const { projectId } = this
    if (before !== notesOf(pins)) void refreshAfter(this.client, 'noteDeleted', { projectId })
  }

  private enqueue<Result>(work: () => Promise<Result>): Promise<Result> {
    const result = this.chain.then(work)
    this.chain = result.catch(() => {})
    return result
  }
}
