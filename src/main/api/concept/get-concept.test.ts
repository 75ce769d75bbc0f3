/*
 * Checks what opening a concept returns when one of its pictures is in the trash, its banner comes
 * from the project and a second branch exists. All rows are written directly first, then the
 * concept is opened on its primary branch, on the new branch and with an unknown id.
 */
import { getDb } from '@main/db/database'
import { insertConcept, insertImage, insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { conceptIpcHandlers } from '@main/routes/concept'
import { versionIpcHandlers } from '@main/routes/version'
import { titleDocument } from '@shared/content/title'
import { conceptImagesTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { eq } from 'drizzle-orm'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

const { getConceptById } = conceptIpcHandlers

workspacePerTest()
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.restoreAllMocks()
})

it('opens a concept with its pictures, on the branch asked for', () => {
  const project = insertProject()
  const [portrait, trashed, banner] = [1, 2, 3].map(() => insertImage(project.id))
  // There is no where clause because the test has just one project.
  getDb().update(projectsTable).set({ banner_image_id: banner?.id, banner_position_y: '20' }).run()
  const { id } = insertConcept(project.id, {
    description: JSON.stringify(titleDocument('Mara')),
    banner_mode: 'project',
    displayed_image_id: trashed?.id,
  })
  // The trashed picture takes position 0, so the gallery has to skip its first entry and not just
  // its last.
  for (const [position, image] of [trashed, portrait].entries()) {
    const entry = { concept_id: id, image_id: image?.id ?? 0, position, picture_position_x: '35' }
    getDb().insert(conceptImagesTable).values(entry).run()
  }
  const isTrashed = eq(imagesTable.id, trashed?.id ?? 0)
  getDb().update(imagesTable).set({ deleted_at: new Date() }).where(isTrashed).run()

  const opened = getConceptById(id)
  // The displayed id still points to the trashed picture, but no image is returned for it. The 20
  // comes from the project, as banner_mode is project.
  expect(opened).toMatchObject({ image: null, banner_position_y: '20', isPrimaryBranch: true })
  expect(opened?.banner_image?.id).toBe(banner?.id)
  expect(opened?.concept_images).toMatchObject([{ id: portrait?.id, picture_position_x: '35' }])

  const { branchId } = versionIpcHandlers.createDocumentBranch({ type: 'concept', id }, 'Darker')
  expect(getConceptById(id, branchId)).toMatchObject({ branchId, isPrimaryBranch: false })
  // No concept has this id, which gives null and not an error.
  expect(getConceptById(id + 1)).toBeNull()
})
