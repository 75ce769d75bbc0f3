import { execFile } from 'node:child_process'

export type Outcome = { readonly code: number | 'missing'; readonly output: string }

/** Runs a program of the system to its end; a program that isn't there is an outcome, not an error. */
export function runProgram(
  program: string,
  args: readonly string[],
  env: Readonly<Record<string, string>> = {},
): Promise<Outcome> {
  return new Promise(resolve => {
    const options = { env: { ...process.env, ...env }, maxBuffer: 16 * 1024 * 1024 }
    execFile(program, args, options, (error, output) => {
      const code = error ? (error.code === 'ENOENT' ? 'missing' : Number(error.code ?? 1)) : 0
      resolve({ code, output: output.replace(/\r?\n$/, '') })
    })
  })
}

export const linesOf = (text: string) => text.split(/\r?\n/).filter(Boolean)
