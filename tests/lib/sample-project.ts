import '@pages/foundation/data/window-api'
import type { Page } from 'playwright-core'

/** A book with a folder and a segment in it, made by the page's own requests, and opened on the next start. */
export const makeSampleProject = (page: Page) =>
  page.evaluate(async () => {
    const project = await window.api.createProject(null)
    const folder = await window.api.createFolder(project.id)
    const segment = await window.api.createSegment(project.id, folder.id)
    localStorage.setItem('currentProjectId', String(project.id))
    return { uuid: project.uuid, projectId: project.id, folderId: folder.id, segmentId: segment.id }
  })
