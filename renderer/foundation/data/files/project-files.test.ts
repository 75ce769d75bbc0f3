/*
 * Checks how patching the cached project files interacts with reads that are pending or due. Reads
 * are answered by hand, so a test decides when each one finishes and can count how many began.
 */
import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { changeProjectFiles, type ProjectFiles, projectFilesQueryOptions } from './project-files'

const filesWith = (...ids: number[]) =>
  ({ folders: [], segments: ids.map(id => ({ id })) }) as unknown as ProjectFiles

/**
 * Sets up a client that already knows segment 1. Each read adds its resolver to `answers`, and
 * `show` subscribes an observer as a mounted component would.
 */
function knownFiles() {
  const answers: ((files: ProjectFiles) => void)[] = []
  const queryFn = () => new Promise<ProjectFiles>(resolve => answers.push(resolve))
  const options = { ...projectFilesQueryOptions(1), queryFn }
  const client = new QueryClient()
  client.setQueryData(options.queryKey, filesWith(1))
  const show = () => new QueryObserver(client, options).subscribe(() => {})
  return { client, answers, show, shown: () => client.getQueryData(options.queryKey) }
}

test('a change is shown without a reading', () => {
  const { client, answers, show, shown } = knownFiles()
  show()
  changeProjectFiles(client, 1, () => filesWith(1, 2))
  expect([shown(), answers.length]).toEqual([filesWith(1, 2), 0])
})

test('a slow reading from before a change does not take it back', async () => {
  const { client, answers, show, shown } = knownFiles()
  show()
  // Starts the first read. The change then invalidates again, which starts a second one, so the
  // late first answer must not win.
  void client.invalidateQueries()
  changeProjectFiles(client, 1, () => filesWith(1, 3))
  answers[0]?.(filesWith(1, 2))
  answers[1]?.(filesWith(1, 2, 3))
  await vi.waitFor(() => expect(shown()).toEqual(filesWith(1, 2, 3)), 30_000)
})

test('files that nobody showed when they grew stale are still read after a change', async () => {
  const { client, answers, show } = knownFiles()
  // Nobody observes the query, so this only marks it stale. Writing data clears that mark, and the
  // change has to set it again for `show` to read.
  await client.invalidateQueries()
  changeProjectFiles(client, 1, () => filesWith(1, 3))
  show()
  expect(answers).toHaveLength(1)
})
