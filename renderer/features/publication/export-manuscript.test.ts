// @vitest-environment happy-dom
import { toast } from '@pages/foundation/kit/popups/toast'
import { doc, node, paragraph, title, withAttrs } from '@shared/content/testing/documents'
import { DEFAULT_EDITOR_VIEW_PREFERENCES } from '@shared/preferences/editor-view-preferences'
import { strFromU8, unzipSync } from 'fflate'
import { afterEach, expect, it, vi } from 'vitest'
import { exportManuscript } from './export-manuscript'
import { loadImageSizes } from './pagination/load-resources'

/**
 * URL parsers strip the leading space and the line break, so this still counts as an SVG data
 * address, though a plain comparison with the start of the string would miss it.
 */
const DRAWING = ' data:\nimage/svg+xml,<svg/>'

afterEach(() => vi.unstubAllGlobals())

it.each(['Word', 'Epub'] as const)(
  'a %s export leaves out pictures that are gone or could hold it up for ever, and names their segment',
  async format => {
    const source = 'uploaded-image://1%2Fimages%2Fmap.png'
    // Both pictures sit inside a blockquote, so taking them out has to reach below the top level
    // of a segment.
    const pictures = [source, DRAWING].map(src => withAttrs({ src }, node('image')))
    const documents = {
      Ebb: doc(title('Ebb'), paragraph('The tide went out.')),
      Flood: doc(title('Flood'), node('blockquote', ...pictures, paragraph('The tide came in.'))),
    }
    const segments = Object.entries(documents).map(([name, document], index) => ({
      row: { segmentId: index, name, description: JSON.stringify(document) },
      entry: { id: index, segmentId: index, type: 'segment', sectionId: 1, sectionKind: 'body' },
    }))
    // Filled by whichever of the two save stubs the format ends in.
    let saved = new Uint8Array()
    vi.stubGlobal('api', {
      getManuscriptById: async () => ({
        name: 'Tides',
        updated_at: new Date(),
        format: {},
        sections: [],
        entries: segments.map(({ entry }) => entry),
      }),
      getManuscriptContent: async () => segments.map(({ row }) => row),
      getSetup: async () => null,
      getSpellCheckLanguage: async () => 'en-GB',
      getProjectImages: async () => [],
      getCurrentNames: async () => ({ concept: {}, segment: {}, alias: {} }),
      getEditorViewPreferences: async () => DEFAULT_EDITOR_VIEW_PREFERENCES,
      getCustomFonts: async () => [],
      // Reports every address it is asked about as unreadable, so the uploaded map counts as gone.
      findUnreadableImages: async (urls: readonly string[]) => urls,
      saveExportFile: async ({ contents }: { contents: Uint8Array<ArrayBuffer> }) => {
        saved = contents
        return '/Tides'
      },
      exportEpub: async ({ data }: { data: Uint8Array<ArrayBuffer> }) => {
        saved = data
        return '/Tides'
      },
    })
    const warn = vi.spyOn(toast, 'warning')
    expect(await exportManuscript(format, 1, { includeCover: false })).toBe('/Tides')
    // A Word file and an EPUB are both ZIP archives, so one way of reading them serves both
    // formats.
    const text = Object.values(unzipSync(saved)).map(part => strFromU8(part))
    // The segment itself must survive the loss of its pictures.
    expect(text.join()).toContain('Flood')
    // The map and the drawing both count, and the description has to name the segment they stood
    // in.
    expect(warn).toHaveBeenCalledWith(
      expect.stringContaining('2 pictures'),
      expect.objectContaining({ description: expect.stringContaining('“Flood”') }),
    )
  },
)

it('the reader does not load such a drawing either', async () => {
  // Takes the place of the constructor, so a single attempt to load the drawing would show up as a
  // call.
  const load = vi.fn()
  vi.stubGlobal('Image', load)
  await loadImageSizes([DRAWING])
  expect(load).not.toHaveBeenCalled()
})
