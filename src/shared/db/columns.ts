import { sql } from 'drizzle-orm'
import { integer, text } from 'drizzle-orm/sqlite-core'
import { uuidV7 } from '../uuid-v7'

/** The shapes of column that nearly every table has. Times are whole seconds since 1970. */
export const now = sql`(unixepoch())`

export const rowId = () => integer('id').primaryKey({ autoIncrement: true }).notNull()

/** What a row is called on every computer; its row id is known on one only. */
export const syncIdentity = () => text('uuid').$defaultFn(uuidV7)

export const timestamp = (name: string) => integer(name, { mode: 'timestamp' })

export const createdAt = () => timestamp('created_at').notNull().default(now)

export const updatedAt = () =>
  timestamp('updated_at')
    .notNull()
    .default(now)
    .$onUpdate(() => now)
