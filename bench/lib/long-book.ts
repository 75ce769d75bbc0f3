/*
 * Adds a book of a chosen size to a sample project and opens the program on it. The sample is made
 * through the page, while the bulk of the folders and segments goes straight into the database
 * file. The ids of the new folders come back from there to be stored in localStorage as unfolded.
 * Rows, folders and tabs all have to be in place before the restart.
 */
import '@pages/foundation/data/window-api'
import { join } from 'node:path'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import Sqlite from 'better-sqlite3'
import { drizzle } from 'drizzle-orm/better-sqlite3'
import type { Page } from 'playwright-core'
import type { Program } from '../../tests/lib/program'
import { leaveTabsOpen, makeSampleProject } from '../../tests/lib/sample-project'

/**
 * Comes on top of what the sample project holds: 20 folders with 100 segments each add 2,000
 * segments.
 */
export type BookShape = { readonly folders: number; readonly segmentsInEach: number }

/** Starts the program anew on a book of this shape, with all folders unfolded and a segment open. */
export async function openLongBook(program: Program, shape: BookShape): Promise<Page> {
  const landing = await program.mainPage()
  const { uuid, projectId, folderId, segmentId } = await makeSampleProject(landing)
  const folderIds = fillBook(program, projectId, shape)
  const openFolders = Object.fromEntries([folderId, ...folderIds].map(id => [id, true]))
  // Runs in the page, where this function's variables don't exist, so key and value are passed as
  // an argument.
  await landing.evaluate(([key, open]) => localStorage.setItem(key, open), [
    `openFolders:${uuid}`,
    JSON.stringify(openFolders),
  ] as const)
  await leaveTabsOpen(landing, uuid, [`/segments/${segmentId}`])
  await program.closeWindow()
  await program.start()
  const page = await program.mainPage()
  await page.setViewportSize({ width: 1600, height: 900 })
  await page.locator('.tiptap').waitFor()
  return page
}

/** Past the program, which would have the disk confirm each of thousands of segments. */
function fillBook({ workspace }: Program, project_id: number, shape: BookShape): number[] {
  const connection = new Sqlite(join(workspace, appDirectoryName, WORKSPACE_DB_FILE))
  // One transaction around all the inserts means one commit instead of one for each row. It also
  // hands on what the callback returns, here the folder ids.
  const ids = drizzle(connection).transaction(transaction =>
    Array.from({ length: shape.folders }, (_, part) => {
      // The id is needed at once, because the segments of this folder refer to it.
      const { id } = transaction
        .insert(foldersTable)
        .values({ project_id, name: `Part ${part}`, folder_type: 'segment', position: part + 2 })
        .returning()
        .get()
      for (let position = 1; position <= shape.segmentsInEach; position += 1) {
        const name = `Scene ${part}.${position}`
        transaction
          .insert(segmentsTable)
          .values({ project_id, folder_id: id, name, position })
          .run()
      }
      return id
    }),
  )
  connection.close()
  return ids
}
