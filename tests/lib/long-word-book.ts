/*
 * Builds a long made-up book for the Word writer out of drawn words. Words become sentences,
 * sentences become prose, and writeChapterBlocks mixes prose with a picture, a table and lists.
 * writeLongWordBook puts a list of contents before 30 such chapters and returns them with the
 * options for layout and images. One Random is handed down through all of it, so an added, dropped
 * or moved draw changes the text that is drawn after it.
 */
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, node, paragraph, text, withAttrs } from '@shared/content/testing/documents'
import type { DocxOptions } from '@shared/docx/options'
import sharp from 'sharp'
import { type Random, seededRandom } from '../soak/lib/soak'

/**
 * Repeated entries weigh the draw: "the" stands here three times and comes up three times as often
 * as "lamp". The text starts and ends with a word, or the split would add an empty one.
 */
const WORDS = `the the the and and of of to to a a in she he was it her that had with for not at on
  they but from there when would into over which been water lamp harbour night morning first river
  letter voice window before after never always office fifteen difficult lighthouse well-known
  remembered afterwards whatever Wren Tavish Yarrow toward away very waited afraid staff offering
  flickered ferryman’s half-light evening slowly nobody answered through quiet bells tide`.split(
  /\s+/,
)

function sentence(random: Random, length: number): string {
  // The last word never takes a comma, because the full stop follows it directly.
  const words = Array.from(
    { length },
    (_, index) => random.pick(WORDS) + (index < length - 1 && random.integer(9) === 0 ? ',' : ''),
  )
  const line = words.join(' ').replace(/^./, letter => letter.toUpperCase())
  return random.integer(4) === 0 ? `“${line}.”` : `${line}.`
}

function prose(random: Random, wordCount: number): RichContentNode {
  // 4 + integer(17) averages about 12 words, hence the division by 12: a count of 110 gives ten
  // sentences. The count is therefore a target, not an exact length.
  const sentences = Array.from(
    { length: Math.ceil(wordCount / 12) },
    () => `${sentence(random, 4 + random.integer(17))} `,
  )
  return paragraph(
    ...sentences.map(each =>
      random.integer(12) === 0 ? text(each, random.pick(['italic', 'bold'])) : each,
    ),
  )
}

const PICTURE = 'uploaded-image://harbour.png'

/**
 * Kind 0 is a picture, 1 a table of five rows by three cells, 2 a bullet list, and anything else a
 * numbered list. Each cell and item calls prose for itself, so their texts differ.
 */
function insert(random: Random, kind: number): RichContentNode {
  const several = (count: number, make: () => RichContentNode) =>
    Array.from({ length: count }, make)
  if (kind === 0)
    return withAttrs({ src: PICTURE, width: `${30 + random.integer(40)}%` }, node('image'))
  if (kind === 1)
    return node(
      'table',
      ...several(5, () =>
        node(
          'tableRow',
          ...several(3, () => node('tableCell', prose(random, 1 + random.integer(24)))),
        ),
      ),
    )
  return node(
    kind === 2 ? 'bulletList' : 'orderedList',
    ...several(5, () => node('listItem', prose(random, 1 + random.integer(30)))),
  )
}

/** A title, a first paragraph with a drop cap, and prose with a picture, a table and two lists in it. */
export function writeChapterBlocks(random: Random, wordCount: number): RichContentNode[] {
  // The drawn prose is unpacked into the paragraph of the fixed opening sentence, so that both
  // share one block and its drop cap.
  const blocks = [
    withAttrs(
      { dropCapLines: 3 },
      paragraph('When the tide turned. ', ...(prose(random, 110).content ?? [])),
    ),
  ]
  // Counting from 400 leaves room for the first paragraph and the inserts: a wordCount of 3000
  // gets about 2600 words here. At 400 or less no paragraph is added, and the draw of a position
  // below becomes integer(0).
  for (let written = 400; written < wordCount; ) {
    const length = 12 * (1 + random.integer(10))
    blocks.push(withAttrs({ indentFirstLine: true }, prose(random, length)))
    written += length
  }
  // Positions start at 1, which keeps the drop cap paragraph first. The sentence added behind each
  // insert means that a chapter never ends with a table, list or picture.
  for (const kind of [0, 1, 2, 3])
    blocks.splice(1 + random.integer(blocks.length - 1), 0, insert(random, kind), prose(random, 12))
  return blocks
}

/** A book of 30 chapters and about 120,000 words behind its contents, which count their own pages, as the manuscript export hands it to the Word writer. */
export async function writeLongWordBook(
  font: string,
  seed = 1,
): Promise<{ document: RichContentNode; options: DocxOptions }> {
  const random = seededRandom(seed)
  const ids = Array.from({ length: 30 }, (_, index) => index + 1)
  // Each entry points at its chapter by id: target "7" here matches manuscriptEntryId "7" on the
  // title below.
  const contents = ids.map(id =>
    withAttrs(
      {
        manuscriptSectionId: 1,
        manuscriptEntryKind: 'toc',
        manuscriptTocTargetEntryId: String(id),
      },
      paragraph(`Chapter ${id}`),
    ),
  )
  // The page breaks get ids far below zero, -1000000007 for chapter 7, so they cannot meet the
  // chapter ids 1 to 30.
  const chapters = ids.flatMap(id => [
    withAttrs(
      {
        manuscriptSectionId: 2,
        manuscriptEntryId: String(id),
        manuscriptEntryKind: 'segment-title',
        manuscriptBlockRole: 'heading-1',
      },
      paragraph(`Chapter ${id}`),
    ),
    ...writeChapterBlocks(random, 3000 + random.integer(2000)),
    withAttrs(
      { manuscriptSeparatorPageBreak: true, manuscriptEntryId: -1_000_000_000 - id },
      paragraph(),
    ),
  ])
  // Its pixel size has to agree with the width and height given in the images map below.
  const data = await sharp({ create: { width: 400, height: 260, channels: 3, background: '#789' } })
    .png()
    .toBuffer()
  const margins = {
    marginTopTwips: 1440,
    marginRightTwips: 1440,
    marginBottomTwips: 1440,
    marginLeftTwips: 1440,
  }
  // Both sections restart at page 1. Their ids, 1 and 2, are the manuscriptSectionId of the
  // contents and of the chapter titles.
  const section = {
    manuscriptId: 1,
    pageNumbering: { mode: 'restart', style: 'arabic', startAt: 1 },
    footer: { textAlign: 'left', pieces: ['', ''] },
  } as const
  const options: DocxOptions = {
    title: 'The Long Tide',
    images: new Map([[PICTURE, { data, width: 400, height: 260 }]]),
    styleTokens: {
      baseStyle: { font, sizeHalfPoints: 24, lineSpacing: 1.5 },
      paragraphs: { firstLineIndentTwips: 360 },
      page: {
        widthTwips: 11_906,
        heightTwips: 16_838,
        headerTwips: 0,
        footerTwips: 720,
        ...margins,
      },
    },
    sections: [
      { ...section, id: 1, kind: 'front_matter', startRule: 'continuous' },
      { ...section, id: 2, kind: 'body', startRule: 'recto' },
    ],
    // Only chapter titles carry a block role, so contents and prose take the smaller type. Its 16
    // px equal the 24 half-points of the base style, and 24 px is its line spacing of 1.5.
    blockTypography: ({ attrs }) => ({
      fontFamily: font,
      textAlign: 'left',
      ...(attrs?.manuscriptBlockRole
        ? { fontSizePx: 32, fontWeight: 700, lineHeightPx: 40, spacingAfterPx: 24 }
        : { fontSizePx: 16, fontWeight: 400, lineHeightPx: 24, spacingAfterPx: 8 }),
    }),
  }
  return { document: doc(...contents, ...chapters), options }
}
