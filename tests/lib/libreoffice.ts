import { execFile } from 'node:child_process'
import { dirname, join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { promisify } from 'node:util'

const run = promisify(execFile)

/** Has LibreOffice turn a Word file into a PDF beside it, and returns that file's path. */
export async function convertToPdf(wordFile: string): Promise<string> {
  const folder = dirname(wordFile)
  // a profile of its own, or a second LibreOffice hands its work to the first
  const profile = `-env:UserInstallation=${pathToFileURL(join(folder, 'libreoffice'))}`
  await run('soffice', [profile, '--headless', '--convert-to', 'pdf', '--outdir', folder, wordFile])
  return wordFile.replace(/\.docx$/, '.pdf')
}

export async function pdfText(pdf: string, ...options: string[]): Promise<string> {
  return (await run('pdftotext', [...options, pdf, '-'], { maxBuffer: 2 ** 28 })).stdout
}
