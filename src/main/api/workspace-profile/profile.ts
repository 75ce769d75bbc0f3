import { ensureProfile } from '@main/api/preferences/shortcut-preferences'
import { type DatabaseReader, getDb, inTransaction } from '@main/db/database'
import { isOfFinishedProject } from '@main/db/live-rows'
import { now } from '@shared/db/columns'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { workspaceProfileTable } from '@shared/db/schemas/workspace'
import { clamp } from '@shared/utils/clamp'
import { and, desc, eq, inArray, isNull, min, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'

export type WorkspaceProfileUpdate = {
  readonly avatarImageId?: number | null
  readonly avatarPositionX?: number
  readonly avatarPositionY?: number
  readonly avatarZoom?: number
  readonly bannerImageId?: number | null
  readonly bannerPositionY?: number
  readonly description?: string
  readonly isPublic?: boolean
}

/** What shows until the first change. Reading stores no row: sync would count that as a change. */
const UNSET_PROFILE = {
  avatar_image_id: null,
  avatar_position_x: 50,
  avatar_position_y: 50,
  avatar_zoom: 1,
  banner_image_id: null,
  banner_position_y: 50,
  description: null,
  is_public: true,
}

export const getWorkspaceProfile = () => readProfile(getDb())

/** Only what is given changes; an image must be one that the writer still has. */
export function updateWorkspaceProfile(update: WorkspaceProfileUpdate) {
  return inTransaction(transaction => {
    ensureProfile(transaction)
    const { avatarImageId, bannerImageId, description } = update
    assertImageExists(transaction, avatarImageId, 'Selected avatar image was not found')
    assertImageExists(transaction, bannerImageId, 'Selected banner image was not found')
    transaction
      .update(workspaceProfileTable)
      .set({
        avatar_image_id: avatarImageId,
        avatar_position_x: within(0, update.avatarPositionX, 100),
        avatar_position_y: within(0, update.avatarPositionY, 100),
        avatar_zoom: within(1, update.avatarZoom, 3),
        banner_image_id: bannerImageId,
        banner_position_y: within(0, update.bannerPositionY, 100),
        description: description === undefined ? undefined : description.trim() || null,
        is_public: update.isPublic,
        updated_at: now,
      })
      .run()
    return readProfile(transaction)
  })
}

/**
 * Every image of the workspace that could show the writer, newest first. Each book has the pictures that
 * ship with the program; of these, the oldest are listed.
 */
export function getWorkspaceProfileImages() {
  const { file_name, url } = imagesTable
  const firstOfEach = getDb()
    .select({ id: min(imagesTable.id) })
    .from(imagesTable)
    .where(and(isNull(imagesTable.deleted_at), isOfFinishedProject(imagesTable.project_id)))
    .groupBy(sql`iif(${file_name} GLOB 'template-*', ${file_name}, ${url})`)
  return getDb()
    .select({
      id: imagesTable.id,
      name: imagesTable.name,
      thumbnailUrl: imagesTable.thumbnail_url,
      url: imagesTable.url,
      width: imagesTable.width,
      height: imagesTable.height,
      projectId: projectsTable.id,
      projectName: projectsTable.name,
      projectArchived: projectsTable.archived,
    })
    .from(imagesTable)
    .innerJoin(projectsTable, eq(projectsTable.id, imagesTable.project_id))
    .where(inArray(imagesTable.id, firstOfEach))
    .orderBy(desc(imagesTable.created_at), desc(imagesTable.id))
    .all()
}

function readProfile(database: DatabaseReader) {
  const avatar = alias(imagesTable, 'avatar')
  const banner = alias(imagesTable, 'banner')
  const row = database
    .select({ profile: workspaceProfileTable, avatar, banner })
    .from(workspaceProfileTable)
    .leftJoin(
      avatar,
      and(eq(avatar.id, workspaceProfileTable.avatar_image_id), isNull(avatar.deleted_at)),
    )
    .leftJoin(
      banner,
      and(eq(banner.id, workspaceProfileTable.banner_image_id), isNull(banner.deleted_at)),
    )
    .get()
  const profile = row?.profile ?? { ...UNSET_PROFILE, created_at: new Date() }
  return {
    avatarImageId: profile.avatar_image_id,
    avatarPositionX: profile.avatar_position_x,
    avatarPositionY: profile.avatar_position_y,
    avatarZoom: profile.avatar_zoom,
    avatarImage: toProfileImage(row?.avatar ?? null),
    bannerImageId: profile.banner_image_id,
    bannerPositionY: profile.banner_position_y,
    bannerImage: toProfileImage(row?.banner ?? null),
    description: profile.description,
    isPublic: profile.is_public,
    joinedAt: earliest(profile.created_at, readFirstProjectTime(database)),
  }
}

function toProfileImage(image: typeof imagesTable.$inferSelect | null) {
  return (
    image && { id: image.id, name: image.name, url: image.url, thumbnailUrl: image.thumbnail_url }
  )
}

/** Workspaces are older than their profile: the first book tells since when somebody writes here. */
function readFirstProjectTime(database: DatabaseReader): Date | null {
  const first = database
    .select({ time: min(projectsTable.created_at) })
    .from(projectsTable)
    .get()
  return first?.time ?? null
}

const earliest = (one: Date, other: Date | null) => (other && other < one ? other : one)

function assertImageExists(
  database: DatabaseReader,
  imageId: number | null | undefined,
  message: string,
): void {
  if (imageId === null || imageId === undefined) return
  const image = database
    .select({ id: imagesTable.id })
    .from(imagesTable)
    .where(and(eq(imagesTable.id, imageId), isNull(imagesTable.deleted_at)))
    .get()
  if (!image) throw new Error(message)
}

function within(least: number, value: number | undefined, most: number): number | undefined {
  return value === undefined ? undefined : clamp(value, least, most)
}
