import { sql } from 'drizzle-orm'
import { check, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { now, rowId } from '../columns'
import { imagesTable } from './media'
import { projectsTable } from './project'

export const musicTracksTable = sqliteTable(
  'music_tracks',
  {
    id: rowId(),
    path: text('path').notNull(),
    filename: text('filename').notNull(),
    title: text('title').notNull(),
    artist: text('artist'),
    album: text('album'),
    duration: integer('duration'),
    created_at: integer('created_at').notNull().default(now),
  },
  table => [uniqueIndex('music_tracks_path_unique').on(table.path)],
)

export const musicPlaylistsTable = sqliteTable('music_playlists', {
  id: rowId(),
  name: text('name').notNull(),
})

export const musicPlaylistImagesTable = sqliteTable(
  'music_playlist_images',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    playlist_id: integer('playlist_id').references(() => musicPlaylistsTable.id, {
      onDelete: 'cascade',
    }),
    pack_id: text('pack_id'),
    image_id: integer('image_id')
      .notNull()
      .references(() => imagesTable.id, { onDelete: 'cascade' }),
  },
  table => [
    uniqueIndex('music_playlist_images_playlist_unique').on(table.project_id, table.playlist_id),
    uniqueIndex('music_playlist_images_pack_unique').on(table.project_id, table.pack_id),
    check('music_playlist_images_one_target', sql`(playlist_id IS NULL) <> (pack_id IS NULL)`),
  ],
)

export const musicPlaylistTracksTable = sqliteTable(
  'music_playlist_tracks',
  {
    playlist_id: integer('playlist_id')
      .notNull()
      .references(() => musicPlaylistsTable.id, { onDelete: 'cascade' }),
    track_id: integer('track_id').notNull(),
    position: integer('position').notNull().default(0),
  },
  table => [uniqueIndex('music_playlist_tracks_unique').on(table.playlist_id, table.track_id)],
)
