import { afterAll, afterEach, beforeAll, beforeEach } from 'vitest'
import { createTestWorkspace, type TestWorkspace } from './test-workspace'

type Hook = (run: () => void) => void

/** Opens a fresh workspace before each test of the file or group, and removes it afterwards. */
export const workspacePerTest = () => workspaceBetween(beforeEach, afterEach)

/** One workspace for the whole file or group, where each test makes a project of its own. */
export const workspaceForAllTests = () => workspaceBetween(beforeAll, afterAll)

function workspaceBetween(before: Hook, after: Hook): Omit<TestWorkspace, 'close'> {
  let current: TestWorkspace
  before(() => {
    current = createTestWorkspace()
  })
  after(() => current.close())
  return {
    get projectPath() {
      return current.projectPath
    },
    get databasePath() {
      return current.databasePath
    },
  }
}
