import { getDb } from '@main/db/database'
import { isLiveConceptOf } from '@main/db/live-rows'
import { readOwner } from '@main/db/owner-row'
import { deriveNoteLabel } from '@shared/content/note-label'
import { conceptImagesTable, conceptsTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import { projectsTable } from '@shared/db/schemas/project'
import { entityLinksTable } from '@shared/db/schemas/search'
import { and, eq, isNotNull, or } from 'drizzle-orm'

const NOTE_LABEL_LENGTH = 50

export type ImageUsage = {
  readonly sourceType: 'project' | 'concept' | 'segment' | 'note'
  readonly sourceId: number
  readonly sourceName: string
  readonly usageType: 'project' | 'displayed' | 'attached' | 'header' | 'editor'
  readonly occurrenceCount: number
}

/** Everywhere a picture is shown, to warn before it is deleted. */
export function getConceptImageUsage(projectId: number, imageId: number): ImageUsage[] {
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
  ]
}

function usageByConcepts(projectId: number, imageId: number, isProjectBanner: boolean) {
  const { id, name, displayed_image_id, banner_mode, banner_image_id } = conceptsTable
  const { concept_id, image_id } = conceptImagesTable
  const mayShowImage = or(
    eq(displayed_image_id, imageId),
    isNotNull(image_id),
    eq(banner_image_id, imageId),
    eq(banner_mode, 'project'),
  )
  return getDb()
    .select({ id, name, displayed_image_id, banner_mode, banner_image_id, image_id })
    .from(conceptsTable)
    .leftJoin(conceptImagesTable, and(eq(concept_id, id), eq(image_id, imageId)))
    .where(and(isLiveConceptOf(projectId), mayShowImage))
    .orderBy(name, id)
    .all()
    .flatMap(concept => {
      const uses = {
        displayed: concept.displayed_image_id === imageId,
        attached: concept.image_id !== null,
        header:
          concept.banner_mode === 'project'
            ? isProjectBanner
            : concept.banner_mode !== 'hidden' && concept.banner_image_id === imageId,
      }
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

function usageInDocuments(projectId: number, imageId: number): ImageUsage[] {
  const { project_id, target_type, target_id } = entityLinksTable
  return getDb()
    .select()
    .from(entityLinksTable)
    .where(and(eq(project_id, projectId), eq(target_type, 'image'), eq(target_id, imageId)))
    .all()
    .flatMap(({ source_type: sourceType, source_id: sourceId, occurrence_count }) => {
      const sourceName = nameUnlessTrashed(sourceType, sourceId)
      if (sourceName === null) return []
      const occurrenceCount = occurrence_count ?? 1
      return { sourceType, sourceId, sourceName, usageType: 'editor', occurrenceCount }
    })
}

function nameUnlessTrashed(type: 'concept' | 'segment' | 'note', id: number): string | null {
  if (type === 'note') {
    const note = getDb().select().from(notesTable).where(eq(notesTable.id, id)).get()
    return note?.deleted_at ? null : deriveNoteLabel(note?.content, id, NOTE_LABEL_LENGTH)
  }
  const row = readOwner(getDb(), { type, id })
  if (row?.deleted_at) return null
  return row?.name || `${type === 'concept' ? 'Concept' : 'Segment'} #${id}`
}
