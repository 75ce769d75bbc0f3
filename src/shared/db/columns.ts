import { sql } from 'drizzle-orm'
import { integer, text } from 'drizzle-orm/sqlite-core'
import { uuidV7 } from '../utils/uuid-v7'

/** Times are whole seconds since 1970. */
export const now = sql`(unixepoch())`

export const rowId = () => integer().primaryKey({ autoIncrement: true }).notNull()

/** What a row is called on every computer; its row id is known on one only. */
export const syncIdentity = () => text().$defaultFn(uuidV7).unique()

export const timestamp = () => integer({ mode: 'timestamp' })

export const createdAt = () => timestamp().notNull().default(now)

/** Refreshed by every update that is built from the table's definition; plain SQL leaves it. */
export const updatedAt = () =>
  timestamp()
    .notNull()
    .default(now)
    .$onUpdate(() => now)

/**
 * For updates that are no edit of the row itself, such as a move, or a change elsewhere that reaches it:
 * writers see `updated_at` as the time when they last worked on it.
 */
export const keepEditTime = { updated_at: sql`updated_at` }

/** How a picture fills the place it stands behind. */
export const imageSize = () =>
  text({ enum: ['cover', 'contain', 'auto'] })
    .notNull()
    .default('cover')
