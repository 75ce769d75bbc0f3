import { type DatabaseReader, getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { mapPinsTable } from '@shared/db/schemas/media'
import { type PinPlacement, targetKey } from '@shared/maps/map-pin'
import { notFound } from '@shared/utils/not-found'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { getMapProjectId } from './maps'
import { trashNotesOfPins } from './notes-of-pins'
import { assertNormalizedCoordinates, validateMapPinReference } from './pin-checks'

type NewPin = PinPlacement & { readonly map_id: number; readonly label?: string | null }

export const readMapPins = (database: DatabaseReader, mapId: number) =>
  database
    .select()
    .from(mapPinsTable)
    .where(eq(mapPinsTable.map_id, mapId))
    .orderBy(mapPinsTable.id)
    .all()

export const getMapPins = (mapId: number) => readMapPins(getDb(), mapId)

export function createMapPin(pin: NewPin) {
  assertNormalizedCoordinates(pin)
  return inTransaction(transaction => {
    const projectId = getMapProjectId(transaction, pin.map_id)
    validateMapPinReference(transaction, projectId, pin)
    const row = transaction.insert(mapPinsTable).values(pin).returning().get()
    touchProjectInDatabase(projectId, transaction)
    return row
  })
}

export function updateMapPin({ id, ...fields }: Partial<NewPin> & { readonly id: number }) {
  assertNormalizedCoordinates(fields)
  return inTransaction(transaction => {
    const isPin = eq(mapPinsTable.id, id)
    const stored = transaction.select().from(mapPinsTable).where(isPin).get()
    if (!stored) throw notFound(`Map pin with id ${id}`)
    const { map_id = stored.map_id, pin_type = stored.pin_type, ref_id = stored.ref_id } = fields
    const projectId = getMapProjectId(transaction, map_id)
    const oldProjectId = getMapProjectId(transaction, stored.map_id)
    const target = { pin_type, ref_id }
    // what is pinned already may lie in the trash by now
    if (projectId !== oldProjectId || targetKey(target) !== targetKey(stored)) {
      validateMapPinReference(transaction, projectId, target)
    }
    const row = transaction
      .update(mapPinsTable)
      .set({ ...fields, updated_at: now })
      .where(isPin)
      .returning()
      .get()
    for (const touched of new Set([projectId, oldProjectId])) {
      touchProjectInDatabase(touched, transaction)
    }
    return row
  })
}

/** Returns how many notes it took to the trash. */
export const deleteMapPin = (id: number) =>
  inTransaction(transaction => {
    const pin = transaction.delete(mapPinsTable).where(eq(mapPinsTable.id, id)).returning().get()
    if (!pin) return 0
    const projectId = getMapProjectId(transaction, pin.map_id)
    touchProjectInDatabase(projectId, transaction)
    return trashNotesOfPins(transaction, projectId, [pin])
  })
