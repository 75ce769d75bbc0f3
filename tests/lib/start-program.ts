import { afterAll, beforeAll, beforeEach, onTestFailed, onTestFinished } from 'vitest'
import { type LaunchOptions, launchProgram, type Program } from './program'

/** The program for one test: see `program.ts`. */
export async function startProgram(options?: LaunchOptions): Promise<Program> {
  const program = await launchProgram(options)
  onTestFailed(() => console.log(program.log))
  onTestFinished(() => program.dispose())
  return program
}

/** One program for all tests of a file or a group, to be called where those are named. */
export function shareProgram(options?: LaunchOptions): () => Program {
  let program: Program
  beforeAll(async () => {
    program = await launchProgram(options)
  })
  beforeEach(() => onTestFailed(() => console.log(program.log)))
  afterAll(() => program?.dispose())
  return () => program
}
