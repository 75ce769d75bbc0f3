import { readFileSync, writeFileSync } from 'node:fs'
import { basename, dirname, join } from 'node:path'
import type { SaveDialogOptions, Shell } from '@desktop-shell'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { createExportIpcHandlers } from '@main/routes/export'
import { createShareSnippetIpcHandlers } from '@main/routes/share-snippet'
import sharp from 'sharp'
import { beforeEach, expect, it, vi } from 'vitest'

let folder: string
const save = vi.fn()
const printToPdf = vi.fn()
const shell = { dialogs: { save }, printToPdf } as unknown as Shell
const api = { ...createExportIpcHandlers(shell), ...createShareSnippetIpcHandlers(shell) }

const workspace = workspacePerTest()
beforeEach(() => {
  folder = dirname(workspace.databasePath)
  printToPdf.mockReset()
  save.mockReset().mockImplementation(async (_owner, { defaultPath }: SaveDialogOptions) => ({
    filePath: join(folder, basename(defaultPath)),
  }))
})

it.each([
  ['The Tides: A/B.MD', 'The-Tides-A-B.md'],
  ['  ', 'document.md'],
  ['海'.repeat(200), `${'海'.repeat(84)}.md`],
])('saves %j under a name that every system stores', async (fileName, expected) => {
  expect(await api.saveExportFile({ kind: 'markdown', fileName, contents: 'Wörter' })).toBe(
    join(folder, expected),
  )
  expect(readFileSync(join(folder, expected), 'utf8')).toBe('Wörter')
})

it.each([
  ['My book', 'My book.md'],
  ['Part 1. The sea', 'Part 1. The sea.md'],
  ['Draft 1.2', 'Draft 1.2.md'],
  ['Ebb.v2', 'Ebb.v2.md'],
  ['Notes.txt', 'Notes.txt'],
  ['BOOK.MD', 'BOOK.MD'],
])('gives the typed name %j an extension where it has none', async (typed, expected) => {
  save.mockResolvedValueOnce({ filePath: join(folder, typed) })
  const file = { kind: 'markdown', fileName: 'Tides', contents: 'Bells' } as const
  expect(await api.saveExportFile(file)).toBe(join(folder, expected))
})

it('asks again where the extension makes a typed name that of an existing file', async () => {
  const path = join(folder, 'Tides.md')
  writeFileSync(path, 'old')
  save.mockResolvedValueOnce({ filePath: join(folder, 'Tides') })
  save.mockResolvedValueOnce({ canceled: true })
  const file = { kind: 'markdown', fileName: 'Bells', contents: 'new' } as const
  expect(await api.saveExportFile(file)).toBeNull()
  expect(save.mock.lastCall?.[1]).toMatchObject({ defaultPath: path })
  expect(readFileSync(path, 'utf8')).toBe('old')
})

it('prints nothing after a cancel, and keeps the old file when printing fails', async () => {
  const request = { title: 'Tides', html: '<p>Bells' }
  save.mockResolvedValueOnce({ canceled: true })
  expect(await api.exportPdfFromHtml(request)).toBeNull()
  expect(printToPdf).not.toHaveBeenCalled()
  writeFileSync(join(folder, 'Tides.pdf'), 'old')
  printToPdf.mockRejectedValue(new Error('No printer'))
  await expect(api.exportPdfFromHtml(request)).rejects.toThrow('No printer')
  expect(readFileSync(join(folder, 'Tides.pdf'), 'utf8')).toBe('old')
})

it('cuts a cover upright at its focal point', async () => {
  const halves =
    '<svg xmlns="http://www.w3.org/2000/svg" width="90" height="60"><path d="M0 0h45v60H0z" fill="red"/><path d="M45 0h45v60H45z" fill="blue"/></svg>'
  await sharp(Buffer.from(halves))
    .jpeg()
    .withMetadata({ orientation: 6 })
    .toFile(join(folder, 'cover.jpg'))
  const request = { source: 'uploaded-image://cover.jpg', focalX: 0.5, zoom: 4 }
  const colourAt = async (focalY: number) =>
    (await sharp(await api.renderEpubCover({ ...request, focalY })).stats()).dominant
  expect((await colourAt(0)).r).toBeGreaterThan(200)
  expect((await colourAt(1)).b).toBeGreaterThan(200)
  expect(() => api.renderEpubCover({ ...request, focalY: 1.2 })).toThrow(
    'Could not render EPUB cover',
  )
})

it('reads no image outside the workspace', async () => {
  const href = 'uploaded-image://../../settings/x.png'
  await expect(api.readPublicationImageAsDataUrl(href)).rejects.toThrow('Could not load an image')
  expect(await api.readGraphImageAsDataUrl({ href })).toBeNull()
})

it('writes the largest graph at the bounded size, and refuses other data before asking', async () => {
  await expect(api.saveMapPng({ dataUrl: 'data:image/jpeg;base64,AA' })).rejects.toThrow(
    'Invalid PNG data',
  )
  expect(save).not.toHaveBeenCalled()
  const svg = '<svg xmlns="http://www.w3.org/2000/svg" width="6000" height="6000"/>'
  const path = await api.saveGraphSvgAsPng({
    dataUrl: `data:image/svg+xml;base64,${btoa(svg)}`,
    width: 10_000,
    height: 400.4,
  })
  expect(await sharp(path!).metadata()).toMatchObject({ width: 6000, height: 400 })
})

const photo = () =>
  sharp({ create: { width: 60, height: 40, channels: 3, background: 'teal' } }).withExif({
    IFD0: { Artist: 'Ada' },
    IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '51/1 30/1 0/1' },
  })

it.each([
  ['jpeg', 1],
  // as phones do: another picture, with the same facts, behind the end
  ['jpeg', 2],
  ['png', 2],
] as const)(
  'tells no reader of a book where a %s was taken, with %i pictures in its file, and keeps its pixels',
  async (format, count) => {
    const file = await photo()
      .withIccProfile('p3')
      .toFormat(format, { progressive: true })
      .toBuffer()
    writeFileSync(join(folder, 'shot'), Buffer.concat(Array(count).fill(file)))
    const { type, bytes } = await api.readEpubImage('uploaded-image://shot')
    const { exif, icc } = await sharp(bytes).metadata()
    expect({ type, exif, hasProfile: Boolean(icc) }).toEqual({
      type: `image/${format}`,
      exif: undefined,
      hasProfile: true,
    })
    expect(Buffer.from(bytes).includes('Ada')).toBe(false)
    expect(await sharp(bytes).raw().toBuffer()).toEqual(await sharp(file).raw().toBuffer())
    const inOthers = await api.readPublicationImageAsDataUrl('uploaded-image://shot')
    expect(inOthers.split(',')[1]).toBe(Buffer.from(bytes).toString('base64'))
    const pasted = `data:image/${format};base64,${readFileSync(join(folder, 'shot'), 'base64')}`
    expect(await api.readPublicationImageAsDataUrl(pasted)).toBe(inOthers)
    printToPdf.mockResolvedValueOnce('pdf')
    await api.exportPdfFromHtml({ title: 'Tides', html: `<img src="${pasted}"> `.repeat(2) })
    expect(printToPdf.mock.lastCall?.[0]).toBe(`<img src="${inOthers}"> `.repeat(2))
  },
)

it.each(['jpeg', 'png'] as const)(
  'makes a whole file of a damaged %s for an EPUB',
  async format => {
    const file = await photo().toFormat(format).toBuffer()
    writeFileSync(join(folder, 'torn'), file.subarray(0, -20))
    const { bytes } = await api.readEpubImage('uploaded-image://torn')
    expect(await sharp(bytes).raw().toBuffer()).toHaveLength(60 * 40 * 3)
  },
)

it('gives readers of e-books a large CMYK photograph in the colours and size of their screen', async () => {
  const cmyk = sharp({ create: { width: 5656, height: 4242, channels: 3, background: 'teal' } })
  await cmyk.toColourspace('cmyk').jpeg().toFile(join(folder, 'agency.jpg'))
  const { bytes } = await api.readEpubImage('uploaded-image://agency.jpg')
  expect(await sharp(bytes).metadata()).toMatchObject({ space: 'srgb', width: 2360, height: 1770 })
  const [red, green, blue] = await sharp(bytes).resize(1, 1).raw().toBuffer()
  expect([red! < 60, green! > 90, blue! > 90]).toEqual([true, true, true])
})

it('turns a photo upright, also a pasted one, and knows which pictures nobody can read', async () => {
  await photo().withMetadata({ orientation: 6 }).jpeg().toFile(join(folder, 'lying.jpg'))
  const { bytes } = await api.readEpubImage('uploaded-image://lying.jpg')
  expect(await sharp(bytes).metadata()).toMatchObject({ width: 40, height: 60 })
  const pasted = `data:image/jpeg;base64,${readFileSync(join(folder, 'lying.jpg'), 'base64')}`
  const upright = (await api.readPublicationImageAsDataUrl(pasted)).split(',')[1]!
  const { width, orientation } = await sharp(Buffer.from(upright, 'base64')).metadata()
  expect({ width, orientation }).toEqual({ width: 40, orientation: undefined })
  writeFileSync(join(folder, 'plan.jpg'), 'no picture')
  const urls = ['lying', 'plan', 'gone'].map(name => `uploaded-image://${name}.jpg`)
  expect(await api.findUnreadableImages(urls)).toEqual(urls.slice(1))
})
