import { onTestFailed, onTestFinished } from 'vitest'
import { type LaunchOptions, launchProgram, type Program } from './program'

/** The program for one test: see `program.ts`. */
export async function startProgram(options?: LaunchOptions): Promise<Program> {
  const program = await launchProgram(options)
  onTestFailed(() => console.log(program.log))
  onTestFinished(() => program.dispose())
  return program
}
