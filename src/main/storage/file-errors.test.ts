/*
 * Checks that failures of real and imitated file calls turn into errors that speak of the file in
 * plain words and keep the original as their cause. Failures that concern no file must come back
 * as the very same object. Each row holds a function that has to throw, and what it throws is
 * caught and handed to the conversion.
 */
import { execFileSync } from 'node:child_process'
import { mkdtempSync, readFileSync, renameSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { messageOf } from '@shared/utils/message-of'
import { afterAll, expect, it } from 'vitest'
import { toReadableFileError } from './file-errors'

const folder = mkdtempSync(join(tmpdir(), 'larkspine-file-errors-'))
afterAll(() => rmSync(folder, { recursive: true }))
const inFolder = (...names: string[]) => join(folder, ...names)

function failureOf(work: () => unknown): unknown {
  try {
    work()
  } catch (error) {
    return error
  }
  // Stands outside the try; inside, it would be caught and returned as if the work had failed.
  throw new Error('Nothing failed')
}

/** As the system does it. */
function fail(code: string, syscall: string): never {
  throw Object.assign(new Error(`${code}: ${syscall}`), { code, syscall })
}

it.each<[string, string, () => unknown]>([
  ['a missing file', 'can’t find “gull.png”', () => readFileSync(inFolder('gull.png'))],
  ['a full disk', 'no room left', () => fail('ENOSPC', 'write')],
  [
    'a file by the name that it is to get, not by its hidden one',
    'can’t find “Novel.docx”',
    () => renameSync(inFolder('.Novel.docx.tmp'), inFolder('Novel.docx')),
  ],
])('names %s', (_, words, work) => {
  const failure = failureOf(work)
  expect(toReadableFileError(failure)).toMatchObject({ cause: failure })
  expect(messageOf(toReadableFileError(failure))).toContain(words)
})

// The two take different ways out: the first by its syscall, which begins with "spawn", the second
// because ENOTFOUND has no wording.
it.each([
  ['a program that is not installed', () => execFileSync('no-such-program')],
  ['a host that cannot be found', () => fail('ENOTFOUND', 'getaddrinfo')],
])('leaves alone %s', (_, work) => {
  const failure = failureOf(work)
  expect(toReadableFileError(failure)).toBe(failure)
})
