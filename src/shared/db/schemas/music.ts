/*
 * Stores tracks and playlists for the whole application, and playlist covers per project. A cover
 * has exactly one target, and SQLite treats nulls in a unique index as distinct, so covers of
 * several packs do not collide on their null `playlist_id`.
 */
import { sql } from 'drizzle-orm'
import { check, integer, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { now, rowId, syncIdentity } from '../columns'
import { derived, settingsTable } from '../ownership'
import { imageId } from './media'
import { projectId } from './project'

/**
 * `path` identifies a track, so adding the same path twice fails. `duration` may be null.
 */
export const musicTracksTable = settingsTable('music_tracks', {
  id: rowId(),
  path: text().notNull().unique(),
  filename: text().notNull(),
  title: text().notNull(),
  artist: text(),
  album: text(),
  duration: derived(integer()),
  created_at: integer().notNull().default(now),
})

/**
 * Deleting a playlist removes its covers and its track entries, but not the tracks.
 */
export const musicPlaylistsTable = settingsTable('music_playlists', {
  id: rowId(),
  uuid: syncIdentity(),
  name: text().notNull(),
})

/** The cover that one project shows for a playlist or for a music pack. */
export const musicPlaylistImagesTable = settingsTable(
  'music_playlist_images',
  {
    id: rowId(),
    project_id: projectId(),
    playlist_id: integer().references(() => musicPlaylistsTable.id, {
      onDelete: 'cascade',
    }),
    pack_id: text(),
    image_id: imageId(),
  },
  table => [
    uniqueIndex('music_playlist_images_playlist_unique').on(table.project_id, table.playlist_id),
    uniqueIndex('music_playlist_images_pack_unique').on(table.project_id, table.pack_id),
    check('music_playlist_images_one_target', sql`(playlist_id IS NULL) <> (pack_id IS NULL)`),
  ],
)

/**
 * `track_id` can have no foreign key because of the negative ids, so deleting a track leaves its
 * entries here for the caller to remove.
 */
export const musicPlaylistTracksTable = settingsTable(
  'music_playlist_tracks',
  {
    playlist_id: integer()
      .notNull()
      .references(() => musicPlaylistsTable.id, { onDelete: 'cascade' }),
    /** Negative ids are tracks of installed music packs. */
    track_id: integer().notNull(),
    position: integer().notNull().default(0),
  },
  table => [uniqueIndex('music_playlist_tracks_unique').on(table.playlist_id, table.track_id)],
)
