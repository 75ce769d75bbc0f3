/*
 * Collects the places where one picture is used and returns them as a flat list of sources. Fixed
 * slots such as banners and covers are read from their columns, links in indexed documents from
 * the link table, and the remaining texts are parsed on the spot. The project id narrows the
 * search for the project banner, concepts and texts, while the query for covers and backgrounds
 * goes by the image id alone. A source can appear several times, once for each kind of use.
 */
import { getDb } from '@main/db/database'
import { isLiveConceptOf } from '@main/db/live-rows'
import { readOwner } from '@main/db/owner-row'
import { findStoredTexts, storedTexts, TEXT_TYPES } from '@main/db/stored-texts'
import { deserialize } from '@shared/content/rich-content'
import { conceptImagesTable, conceptsTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import { projectsTable } from '@shared/db/schemas/project'
import { entityLinksTable } from '@shared/db/schemas/search'
import { isLinkSourceType } from '@shared/documents/link-source'
import { byName } from '@shared/utils/by-name'
import { and, eq, isNotNull, or, sql } from 'drizzle-orm'
import { currentNoteLabel } from '../entity-links/current-note-labels'
import { extractLinksFromContent } from '../entity-links/extract-entity-links'
import { lazyImageIdByUrl } from '../entity-links/image-id-lookup'

const NOTE_LABEL_LENGTH = 50

export type ImageUsage = {
  readonly sourceType:
    | 'project'
    | 'concept'
    | 'segment'
    | 'note'
    | 'folder'
    | 'block'
    | 'manuscript'
    | 'map'
    | 'library'
    | 'profile'
  readonly sourceId: number
  /** Empty for the library and the writer's profile, which have none. */
  readonly sourceName: string
  /**
   * The slot that holds the picture; editor means inside a text.
   */
  readonly usageType:
    | 'project'
    | 'displayed'
    | 'attached'
    | 'header'
    | 'editor'
    | 'cover'
    | 'background'
    | 'playlist'
    | 'avatar'
  /**
   * Always 1 for a fixed slot. For a text it is the number of times the picture occurs in it.
   */
  readonly occurrenceCount: number
}

/** Everywhere a picture is shown, to warn before it is deleted. */
export function getConceptImageUsage(projectId: number, imageId: number): ImageUsage[] {
  // An unknown project gives undefined here. The banner check is then false, and the other
  // searches still run.
  const project = getDb().select().from(projectsTable).where(eq(projectsTable.id, projectId)).get()
  const isProjectBanner = project?.banner_image_id === imageId
  const asBanner: ImageUsage = {
    sourceType: 'project',
    sourceId: projectId,
    sourceName: project?.name || `Project #${projectId}`,
    usageType: 'project',
    occurrenceCount: 1,
  }
  return [
    ...(isProjectBanner ? [asBanner] : []),
    ...usageByConcepts(projectId, imageId, isProjectBanner),
    ...usageInDocuments(projectId, imageId),
    ...usageInOtherTexts(projectId, imageId),
    ...usageElsewhere(imageId),
  ]
}

/** Covers, backgrounds and what else lets go of a deleted image, one row for each source and use. */
const usageElsewhere = (imageId: number) =>
  getDb()
    .all<Omit<ImageUsage, 'occurrenceCount'>>(sql`
      WITH uses(sourceType, sourceId, sourceName, usageType, imageId) AS (
        SELECT 'manuscript', id, name, 'cover', cover_image_id FROM manuscripts
        UNION SELECT 'project', id, name, 'background', graph_image_id FROM projects
        UNION SELECT 'project', id, name, 'background', chronology_image_id FROM projects
        UNION SELECT 'project', projects.id, name, 'background', background_image_id
          FROM editor_appearance_preferences JOIN projects ON projects.id = project_id
        UNION SELECT 'project', projects.id, name, 'playlist', image_id
          FROM music_playlist_images JOIN projects ON projects.id = project_id
        UNION SELECT 'folder', id, name, 'background', banner_image_id
          FROM folders WHERE deleted_at IS NULL
        UNION SELECT 'segment', id, name, 'background', editor_background_image_id
          FROM segments WHERE deleted_at IS NULL
        UNION SELECT 'segment', segments.id, name, 'attached', image_id
          FROM segment_images JOIN segments ON segments.id = segment_id WHERE deleted_at IS NULL
        UNION SELECT 'concept', id, name, 'background', editor_background_image_id
          FROM concepts WHERE deleted_at IS NULL
        UNION SELECT 'map', id, name, 'background', image_id FROM maps
        UNION SELECT 'library', 1, '', 'background', background_image_id FROM library_settings
        UNION SELECT 'library', 1, '', 'attached', image_id FROM library_canvas_images
        UNION SELECT 'profile', 1, '', 'avatar', avatar_image_id FROM workspace_profile
        UNION SELECT 'profile', 1, '', 'header', banner_image_id FROM workspace_profile
      )
      SELECT DISTINCT sourceType, sourceId, coalesce(sourceName, '') AS sourceName, usageType
      FROM uses WHERE imageId = ${imageId}`)
    .map((usage): ImageUsage => ({ ...usage, occurrenceCount: 1 }))

/**
 * The banner flag is passed in because a concept in project mode shows the project's banner, which
 * its own row does not hold.
 */
function usageByConcepts(projectId: number, imageId: number, isProjectBanner: boolean) {
  const { id, name, displayed_image_id, banner_mode, banner_image_id } = conceptsTable
  const { concept_id, image_id } = conceptImagesTable
  // This is only a rough filter. It lets in every live concept in project mode, even if the
  // project has another banner; such a concept yields no row below unless it uses the picture in
  // another way.
  const mayShowImage = or(
    eq(displayed_image_id, imageId),
    isNotNull(image_id),
    eq(banner_image_id, imageId),
    eq(banner_mode, 'project'),
  )
  // The image id belongs in the join condition. In the where clause it would drop concepts that
  // show the picture only as their banner. After the query, the sort by name is stable, so
  // concepts of equal name stay in id order.
  return getDb()
    .select({ id, name, displayed_image_id, banner_mode, banner_image_id, image_id })
    .from(conceptsTable)
    .leftJoin(conceptImagesTable, and(eq(concept_id, id), eq(image_id, imageId)))
    .where(and(isLiveConceptOf(projectId), mayShowImage))
    .orderBy(id)
    .all()
    .sort(byName)
    .flatMap(concept => {
      // The mode decides which banner counts. With mode project, a match in the concept's own
      // banner_image_id is ignored; with hidden, no banner counts; with any other mode, only the
      // own one does.
      const uses = {
        displayed: concept.displayed_image_id === imageId,
        attached: concept.image_id !== null,
        header:
          concept.banner_mode === 'project'
            ? isProjectBanner
            : concept.banner_mode !== 'hidden' && concept.banner_image_id === imageId,
      }
      // One concept can give up to three rows, in this order.
      return (['displayed', 'attached', 'header'] as const)
        .filter(usageType => uses[usageType])
        .map(
          (usageType): ImageUsage => ({
            sourceType: 'concept',
            sourceId: concept.id,
            sourceName: concept.name || `Concept #${concept.id}`,
            usageType,
            occurrenceCount: 1,
          }),
        )
    })
}

/**
 * Reads the stored links, so the documents need not be parsed. A source in the trash is left out
 * although its link row still exists.
 */
function usageInDocuments(projectId: number, imageId: number): ImageUsage[] {
  const { project_id, target_type, target_id } = entityLinksTable
  return getDb()
    .select()
    .from(entityLinksTable)
    .where(and(eq(project_id, projectId), eq(target_type, 'image'), eq(target_id, imageId)))
    .all()
    .flatMap(({ source_type: sourceType, source_id: sourceId, occurrence_count }) => {
      const sourceName = nameUnlessTrashed(projectId, sourceType, sourceId)
      if (sourceName === null) return []
      // A link without a stored count is taken as one occurrence.
      const occurrenceCount = occurrence_count ?? 1
      return { sourceType, sourceId, sourceName, usageType: 'editor', occurrenceCount }
    })
}

/** In texts whose links are not indexed, such as the descriptions of folders. */
function usageInOtherTexts(projectId: number, imageId: number): ImageUsage[] {
  const imageIdByUrl = lazyImageIdByUrl(getDb(), projectId)
  // Types that can be link sources are covered by usageInDocuments, and scanning them here as well
  // would report them twice.
  const types = TEXT_TYPES.filter(type => !isLinkSourceType(type))
  // Searching for the quoted word first means that only texts which contain it are parsed. It may
  // let in texts without this picture, which the filter below removes.
  const texts = findStoredTexts(getDb(), projectId, '"image"', { types })
  return texts.flatMap(({ type, id, content }) =>
    extractLinksFromContent(deserialize(content), imageIdByUrl)
      .filter(({ targetType, targetId }) => targetType === 'image' && targetId === imageId)
      .map(({ occurrenceCount }) => {
        // The name is looked up only after a match, so texts that do not hold the picture cost no
        // extra query.
        const { table } = storedTexts[type]
        const row = getDb().select({ name: table.name }).from(table).where(eq(table.id, id)).get()
        const sourceName = row?.name ?? ''
        return { sourceType: type, sourceId: id, sourceName, usageType: 'editor', occurrenceCount }
      }),
  )
}

/**
 * Null means that the source is in the trash and must be skipped. A row that cannot be found is
 * not treated as trashed: a concept with id 7 is then called "Concept #7".
 */
function nameUnlessTrashed(
  projectId: number,
  type: 'concept' | 'segment' | 'note',
  id: number,
): string | null {
  // A note's label is made from its content, so it takes another path than concepts and segments.
  if (type === 'note') {
    const note = getDb().select().from(notesTable).where(eq(notesTable.id, id)).get()
    if (note?.deleted_at) return null
    return currentNoteLabel(projectId, { id, content: note?.content ?? null }, NOTE_LABEL_LENGTH)
  }
  const row = readOwner(getDb(), { type, id })
  if (row?.deleted_at) return null
  // An empty name gets the numbered label too.
  return row?.name || `${type === 'concept' ? 'Concept' : 'Segment'} #${id}`
}
