/*
 * Tests that a failing request gives the page a readable error while the log keeps the original
 * one. `failureOf` registers a listener through the wrapper and calls what the wrapper made of it.
 * Real folder and relationship handlers supply failures from a real database, and a hand-made
 * integrity error stands for a damaged file.
 */
import type { RequestContext, RequestListener } from '@desktop-shell'
import { DatabaseIntegrityError } from '@main/db/integrity'
import { insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { isMissingParentError } from '@shared/storage/constraint-failures'
import { expect, it, vi } from 'vitest'
import { folderIpcHandlers } from './folder'
import { relationshipIpcHandlers } from './relationship'
import { withStorageErrorsHandled } from './storage-errors'

workspacePerTest()

/**
 * Silences the console and records its calls. The tests share this spy, so those that read the log
 * look for a text of their own.
 */
const log = vi.spyOn(console, 'error').mockReturnValue()

/** What a page hears when the request fails. */
async function failureOf(listener: () => unknown): Promise<unknown> {
  // The wrapper's listener replaces this when `handle` runs. Had nothing been registered, the
  // result would be undefined and the expectations would fail.
  let request: RequestListener = () => {}
  const registry = withStorageErrorsHandled({
    handle: (_, served) => {
      request = served
    },
  })
  registry.handle('request', listener)
  // Turns the rejection into a value to inspect. A request that succeeds yields its result
  // instead, which then fails the expectation.
  return Promise.resolve(request({} as RequestContext)).catch(error => error)
}

it('tells the page in plain words that a book has gone, and the log what the database said', async () => {
  // The new workspace has no book 99, so the insert breaks a foreign key.
  const failure = await failureOf(() => folderIpcHandlers.createFolder(99))
  expect(isMissingParentError(failure)).toBe(true)
  expect(log.mock.calls.flat().map(String).join()).toContain('FOREIGN KEY constraint failed')
})

it('tells the page that the workspace is damaged, and the log where', async () => {
  const failure = await failureOf(() => {
    throw new DatabaseIntegrityError('source', ['Rowid 7 out of order'])
  })
  expect(failure).toMatchObject({ message: expect.stringContaining('may be damaged') })
  expect(log.mock.calls.flat().map(String).join()).toContain('Rowid 7 out of order')
})

it('leaves the words to the operation that knows the field', async () => {
  const { id } = insertProject()
  const create = () => relationshipIpcHandlers.createRelationshipType(id, 'Siblings')
  // The first call succeeds, so the second meets a name already in use. The operation's own
  // message has to come through the wrapper unchanged.
  create()
  expect(await failureOf(create)).toMatchObject({
    message: 'Relationship type name must be unique.',
  })
})
