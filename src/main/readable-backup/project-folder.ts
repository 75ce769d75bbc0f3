import { mkdir, rm, writeFile } from 'node:fs/promises'
import { isAbsolute, join } from 'node:path'
import { calendarFor } from '@main/api/timeline/project-calendar'
import { getDb } from '@main/db/database'
import { isFinishedProject } from '@main/db/live-rows'
import { createFolderBelow } from '@main/storage/paths'
import { isInProgramFolder } from '@main/storage/program-files'
import type { Calendar } from '@shared/calendar/calendar'
import { projectsTable } from '@shared/db/schemas/project'
import { listLiveItems, readDocumentUuid } from './documents'
import { sanitizeReadableBackupPathPart } from './file-names'
import { type Manifest, openOwnManifest, takeOverManifest } from './manifest'
import { getReadableBackupSettings, type ReadableBackupSettings } from './settings'

const IN_PROGRAM_FOLDER =
  'The copies would lie in Larkspine’s own folder, and be deleted with it. Choose another one.'

export type ProjectFolder = {
  readonly settings: ReadableBackupSettings
  readonly destination: string
  readonly root: string
  readonly manifest: Manifest
  /** Read with the first date, once for all documents. */
  readonly getCalendar: () => Calendar
}

/** Null for a project that is gone. Fails when the chosen folder cannot be written. */
export async function openProjectFolder(projectId: number): Promise<ProjectFolder | null> {
  const place = await findPlace(projectId)
  if (!place) return null
  const { settings, destination } = place
  const { root, manifest } = await openOwnManifest(place.root, place.project)
  let calendar: Calendar | undefined
  return {
    settings,
    destination,
    root,
    manifest: { ...manifest, formats: settings.formats },
    getCalendar: () => (calendar ??= calendarFor(projectId)),
  }
}

/** The writer has chosen the folder on this computer: copies of this book that another one made go on from here. */
export async function takeOverCopies(projectId: number): Promise<void> {
  const place = await findPlace(projectId)
  if (!place) return
  await takeOverManifest(place.root, place.project, entities =>
    listLiveItems(projectId, 'dirty').some(item => `${readDocumentUuid(item)}` in entities),
  )
}

async function findPlace(projectId: number) {
  const project = getDb()
    .select({ name: projectsTable.name })
    .from(projectsTable)
    .where(isFinishedProject(projectId))
    .get()
  if (!project) return null
  const settings = getReadableBackupSettings(projectId)
  const destination = settings.destinationPath
  if (!destination) throw new Error('Readable backup folder is not selected.')
  await validateWritableDirectory(destination)
  const root = join(destination, sanitizeReadableBackupPathPart(project.name))
  return { settings, destination, root, project: { projectId, projectName: project.name } }
}

/** Only a folder that the writer has just chosen is created: a missing one may be an unplugged drive. */
export async function validateWritableDirectory(
  folder: string,
  { isNewChoice = false } = {},
): Promise<void> {
  // The settings travel by sync, and another system's path is a relative one here.
  if (!isAbsolute(folder))
    throw new Error(`The folder ${folder} is not available on this computer.`)
  if (isNewChoice && (await isInProgramFolder(folder))) throw new Error(IN_PROGRAM_FOLDER)
  if (isNewChoice) await mkdir(folder, { recursive: true })
  else await createFolderBelow(folder, folder)
  const probe = join(folder, `.larkspine-write-test-${Date.now()}`)
  await writeFile(probe, 'ok')
  await rm(probe, { force: true })
}
