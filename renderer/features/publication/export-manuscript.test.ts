// @vitest-environment happy-dom
import { doc, node, paragraph, title, withAttrs } from '@shared/content/testing/documents'
import { DEFAULT_EDITOR_VIEW_PREFERENCES } from '@shared/preferences/editor-view-preferences'
import { afterEach, expect, it, vi } from 'vitest'
import { exportManuscript } from './export-manuscript'

afterEach(() => vi.unstubAllGlobals())

it.each(['Word', 'Epub'] as const)(
  'a %s export that an image stops names the segment and the image',
  async format => {
    const source = 'https://a.test/map.png'
    const documents = {
      Ebb: doc(title('Ebb'), paragraph('The tide went out.')),
      Flood: doc(title('Flood'), node('blockquote', withAttrs({ src: source }, node('image')))),
    }
    const segments = Object.entries(documents).map(([name, document], index) => ({
      row: { segmentId: index, name, description: JSON.stringify(document) },
      entry: { id: index, segmentId: index, type: 'segment', sectionId: 1, sectionKind: 'body' },
    }))
    vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
    vi.stubGlobal('api', {
      getManuscriptById: async () => ({
        name: 'Tides',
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
    })
    await expect(exportManuscript(format, 1, { includeCover: false })).rejects.toThrow(
      /^In “Flood”: .* external image: https:\/\/a\.test\/map\.png\. /,
    )
  },
)
