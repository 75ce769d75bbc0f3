/*
 * Reads and changes the background of the library overview, which lives in the settings row with
 * id 1. Until that row exists, reading answers with fixed defaults. A change touches the fields it
 * names, creates the row if needed and returns the new state from within the same transaction.
 */
import { type DatabaseReader, getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { librarySettingsTable } from '@shared/db/schemas/library'
import { imagesTable } from '@shared/db/schemas/media'
import { isOverviewBackgroundMode, OVERVIEW_BACKGROUND_MODES } from '@shared/library/library-rules'
import { and, eq, isNull } from 'drizzle-orm'
import { z } from 'zod'
import { readLiveImage } from './canvas-images'

const percent = z.number().min(0).max(100)

/**
 * Values out of range and unknown keys are refused, not adjusted. For imageId, null takes the
 * image away, while a missing key keeps it.
 */
export const backgroundChangeSchema = z.strictObject({
  mode: z.enum(OVERVIEW_BACKGROUND_MODES).optional(),
  imageId: z.int().positive().nullable().optional(),
  opacity: z.number().min(0).max(1).optional(),
  size: z.enum(['cover', 'contain', 'auto']).optional(),
  positionX: percent.optional(),
  positionY: percent.optional(),
  blur: z.number().min(0).max(24).optional(),
  zoom: z.number().min(0.5).max(3).optional(),
})

export type BackgroundChange = z.output<typeof backgroundChangeSchema>

/**
 * Used while there is no settings row. Once one exists, fields never set come from the defaults of
 * the table, so the two must agree.
 */
const DEFAULT_SETTINGS = {
  opacity: 0.25,
  size: 'cover',
  positionX: 50,
  positionY: 50,
  blur: 0,
  zoom: 1,
} as const

/** What stands behind the books; mode null means that the writer never chose. */
export function getOverviewBackground(database: DatabaseReader = getDb()) {
  // The trash check belongs to the join: an image in the trash gives a null image but keeps the
  // settings. In the where clause it would drop the whole row.
  const row = database
    .select({ settings: librarySettingsTable, image: imagesTable })
    .from(librarySettingsTable)
    .leftJoin(
      imagesTable,
      and(
        eq(imagesTable.id, librarySettingsTable.background_image_id),
        isNull(imagesTable.deleted_at),
      ),
    )
    .where(eq(librarySettingsTable.id, 1))
    .get()
  if (!row) return { mode: null, image: null, settings: DEFAULT_SETTINGS }
  const { settings, image } = row
  return {
    mode: isOverviewBackgroundMode(settings.background_mode) ? settings.background_mode : null,
    image: image && {
      id: image.id,
      name: image.name,
      url: image.url,
      thumbnailUrl: image.thumbnail_url,
    },
    settings: {
      opacity: settings.background_image_opacity,
      size: settings.background_image_size,
      positionX: settings.background_image_position_x,
      positionY: settings.background_image_position_y,
      blur: settings.background_image_blur,
      zoom: settings.background_image_zoom,
    },
  }
}

export function updateOverviewBackground(change: BackgroundChange) {
  return inTransaction(transaction => {
    // Null and undefined name no image, so there is nothing to look up.
    if (typeof change.imageId === 'number') readLiveImage(transaction, change.imageId)
    // Drizzle skips undefined values, so fields missing from the change keep what is stored.
    const columns = {
      background_mode: change.mode,
      background_image_id: change.imageId,
      background_image_opacity: change.opacity,
      background_image_size: change.size,
      background_image_position_x: change.positionX,
      background_image_position_y: change.positionY,
      background_image_blur: change.blur,
      background_image_zoom: change.zoom,
    }
    transaction
      .insert(librarySettingsTable)
      .values({ id: 1, ...columns })
      .onConflictDoUpdate({
        target: librarySettingsTable.id,
        set: { ...columns, updated_at: now },
      })
      .run()
    // Reads through the transaction, so that the result includes the write above.
    return getOverviewBackground(transaction)
  })
}
