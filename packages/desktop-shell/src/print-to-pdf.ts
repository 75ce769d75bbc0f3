import { mkdtemp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startBrowser } from './browser/browser-process'
import type { Parameters, Session } from './browser/protocol'
import { removeProfile } from './browser/remove-profile'
import { informationUpdate, type PdfInformation } from './pdf-information'
import type { PrintOptions } from './types'

/** Without this, Orca takes the hidden browser for a new window and reads the whole book aloud. */
const HIDDEN_FROM_SCREEN_READERS = { AT_SPI_BUS_ADDRESS: 'disabled:' }

/**
 * Prints in a browser of its own that is never seen, as one with windows shows what it prints. It has
 * no network: it shows what the document brings and what `readFile` finds.
 */
export async function printToPdf(
  program: string,
  html: string,
  { pageSize, readFile = async () => null }: PrintOptions = {},
): Promise<readonly Uint8Array[]> {
  const profileFolder = await mkdtemp(join(tmpdir(), 'larkspine-print-'))
  // nothing listens behind this proxy
  const switches = ['--headless=new', '--proxy-server=http://127.0.0.1:9', 'about:blank']
  try {
    const { connection, close } = await startBrowser(
      profileFolder,
      switches,
      HIDDEN_FROM_SCREEN_READERS,
    )
    try {
      const { targetId } = await connection.browser.send('Target.createTarget', {
        url: 'about:blank',
      })
      const page = await connection.attach(targetId)
      await showDocument(page, html, readFile)
      const { stream } = await page.send('Page.printToPDF', {
        printBackground: true,
        preferCSSPageSize: true,
        transferMode: 'ReturnAsStream',
        ...NO_MARGINS,
        ...(pageSize && { paperWidth: pageSize.width, paperHeight: pageSize.height }),
      })
      const file = await readStream(page, stream)
      const { title, author } =
        await page.evaluate<Omit<PdfInformation, 'program'>>(READ_INFORMATION)
      return [...file, informationUpdate(file, { title, author, program })]
    } finally {
      await close()
    }
  } finally {
    removeProfile(profileFolder).catch(() => {})
  }
}

const NO_MARGINS = { marginTop: 0, marginBottom: 0, marginLeft: 0, marginRight: 0 }

const READ_INFORMATION = `({
  title: document.title,
  author: document.querySelector('meta[name=author]')?.content ?? '',
})`

type FileReader = NonNullable<PrintOptions['readFile']>

async function showDocument(page: Session, html: string, readFile: FileReader): Promise<void> {
  const failures: unknown[] = []
  const answer = async ({ requestId, request }: Parameters) => {
    const file = await readFile(request.url).catch(error => {
      failures.push(error)
      return null
    })
    if (!file) return page.send('Fetch.failRequest', { requestId, errorReason: 'Failed' })
    const { buffer, byteOffset, length } = file.bytes
    return page.send('Fetch.fulfillRequest', {
      requestId,
      responseCode: 200,
      responseHeaders: [{ name: 'content-type', value: file.type }],
      body: Buffer.from(buffer, byteOffset, length).toString('base64'),
    })
  }
  // one after the other: what waits for the pipe is written in one go, which would stop all else
  let lastAnswer: Promise<unknown> = Promise.resolve()
  page.on('Fetch.requestPaused', event => {
    lastAnswer = lastAnswer.then(() => answer(event)).catch(error => failures.push(error))
  })
  await page.send('Fetch.enable')
  const { frameTree } = await page.send('Page.getFrameTree')
  await page.send('Page.setDocumentContent', { frameId: frameTree.frame.id, html })
  // to decode the pictures of a whole book ahead would take all memory
  await page.evaluate(`Promise.all([
    document.fonts.ready,
    ...Array.from(document.images, image => image.complete || new Promise(resolve => {
      image.onload = image.onerror = resolve
    })),
  ]).then(() => true)`)
  if (failures.length > 0) throw failures[0]
}

async function readStream(page: Session, handle: string): Promise<readonly Uint8Array[]> {
  const pieces: Buffer[] = []
  for (let isEnd = false; !isEnd; ) {
    const { data, base64Encoded, eof } = await page.send('IO.read', { handle, size: 1 << 20 })
    pieces.push(Buffer.from(data, base64Encoded ? 'base64' : 'utf8'))
    isEnd = eof
  }
  return pieces
}
