/*
 * Handles requests for maps and the pins on them. One placement schema underlies creating,
 * updating and reconciling pins, so its rules and messages hold for all three. Reconciling takes a
 * whole list of pins for one map and checks it as a unit before `reconcileMapPins` sees it.
 */
import { createMapPin, deleteMapPin, getMapPins, updateMapPin } from '@main/api/map/map-pins'
import { createMap, deleteMap, getMapById, getMaps, updateMap } from '@main/api/map/maps'
import { reconcileMapPins } from '@main/api/map/reconcile-map-pins'
import { storeMapText } from '@main/api/map/store-map-text'
import { whatWouldGo } from '@main/api/removal/removal'
import { checked } from '@main/ipc/handler-table'
import { MAP_PIN_TYPES } from '@shared/maps/map-pin'
import { z } from 'zod'
import { positiveIdSchema as id } from './arguments'
import { undoable } from './undoable'

const BAD_REQUEST = 'Invalid map pin reconciliation request'
const BAD_PLACEMENT = 'Invalid map pin placement'

const mapSchema = z.object({
  name: z.string(),
  image_id: id.nullish(),
  editor_state: z.string().nullish(),
})

/**
 * Coordinates travel as text, so a numeric `x` or `y` is refused.
 */
const placementSchema = z.object(
  {
    x: z.string(BAD_PLACEMENT),
    y: z.string(BAD_PLACEMENT),
    pin_type: z.enum(MAP_PIN_TYPES, {
      // `String` copes with any input, so a missing type reads as "undefined" in the message.
      error: ({ input }) => `Invalid pin_type "${String(input)}". Expected "concept" or "note"`,
    }),
    ref_id: z.int(BAD_PLACEMENT),
    label: z.string(BAD_PLACEMENT).nullish(),
  },
  BAD_PLACEMENT,
)

const pinSchema = placementSchema.extend({ map_id: id })

const targetsSchema = z
  .array(
    placementSchema.extend({ id: z.int(BAD_PLACEMENT).positive(BAD_PLACEMENT).optional() }),
    BAD_REQUEST,
  )
  .refine(targets => {
    // Targets without an ID add nothing to the list, so any number of them may appear. IDs 4,
    // none, 4 give `[4, 4]`, whose set has size 1 against length 2, and the request is refused.
    const ids = targets.flatMap(target => target.id ?? [])
    return new Set(ids).size === ids.length
  }, BAD_PLACEMENT)
  .readonly()

/**
 * In `updateMapPin`, `id` is added after `partial()`, which keeps it required while the other
 * fields become optional. The reverse order would let an update through without saying which pin
 * it means. `getMapDeletion` wraps the same `deleteMap` call that the real deletion uses.
 */
export const mapIpcHandlers = {
  getMaps: checked([id], getMaps),
  getMapById: checked([id], getMapById),
  createMap: checked([mapSchema.extend({ project_id: id })], createMap),
  updateMap: checked(
    [id, mapSchema.extend({ description: z.string().nullable() }).partial()],
    updateMap,
  ),
  storeMapText: checked([id, z.array(z.union([z.string(), z.int()])), z.int()], storeMapText),
  deleteMap: checked([id], deleteMap, undoable),
  /** For the question. */
  getMapDeletion: checked([id], id => whatWouldGo(() => deleteMap(id))),
  getMapPins: checked([id], getMapPins),
  createMapPin: checked([pinSchema], createMapPin),
  updateMapPin: checked([pinSchema.partial().extend({ id })], updateMapPin),
  deleteMapPin: checked([id], deleteMapPin),
  reconcileMapPins: checked(
    [z.int(BAD_REQUEST).positive(BAD_REQUEST), targetsSchema],
    reconcileMapPins,
  ),
}
