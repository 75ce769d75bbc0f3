/*
 * Checks that a long run of writes stops once another workspace is open.
 */
import { expect, it } from 'vitest'
import { getDatabasePath } from './database-path'
import { createTestWorkspace } from './testing/test-workspace'
import { writeInSteps } from './write-in-steps'

it('writes nothing into another workspace that is opened meanwhile', async () => {
  const first = createTestWorkspace()
  const written = new Set<string>()
  // The first step runs before `writeInSteps` first waits, so the first workspace is written to
  // before the second opens.
  const writing = writeInSteps(writesWithoutEnd(() => written.add(getDatabasePath())))
  const second = createTestWorkspace()
  await expect(writing).rejects.toThrow('Another workspace was opened')
  expect([...written]).toEqual([first.databasePath])
  second.close()
  first.close()
})

/**
 * Never finishes, so only the error can end the run.
 */
function* writesWithoutEnd(write: () => void) {
  while (true) yield write
}
