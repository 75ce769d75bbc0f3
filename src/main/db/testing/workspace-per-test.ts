import { afterEach, beforeEach } from 'vitest'
import { createTestWorkspace, type TestWorkspace } from './test-workspace'

/** Opens a fresh workspace before each test of the file or group, and removes it afterwards. */
export function workspacePerTest(): Omit<TestWorkspace, 'close'> {
  let current: TestWorkspace
  beforeEach(() => {
    current = createTestWorkspace()
  })
  afterEach(() => current.close())
  return {
    get projectPath() {
      return current.projectPath
    },
    get databasePath() {
      return current.databasePath
    },
  }
}
