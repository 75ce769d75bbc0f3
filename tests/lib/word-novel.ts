import { Document, HeadingLevel, Packer, Paragraph, TextRun } from 'docx'

const WORDS = 'the bell rang over salt water while she counted lanterns along a drowned road'.split(
  ' ',
)
const WORDS_PER_PARAGRAPH = 50

/** Every paragraph begins with its own number, so that a lost or misplaced one shows. */
function writeParagraph(number: number): string {
  const words = Array.from(
    { length: WORDS_PER_PARAGRAPH - 1 },
    (_, at) => WORDS[(number + at * at) % WORDS.length],
  )
  return `P${number} ${words.join(' ')}.`
}

/** A Word file with a first-level heading for each chapter, and the text that it holds. */
export async function writeWordNovel({ chapterCount = 60, wordCount = 150_000 } = {}) {
  const perChapter = wordCount / chapterCount / WORDS_PER_PARAGRAPH
  const chapters = Array.from({ length: chapterCount }, (_, chapter) => ({
    title: `Chapter ${chapter + 1}`,
    paragraphs: Array.from({ length: perChapter }, (_, at) =>
      writeParagraph(chapter * perChapter + at),
    ),
  }))
  const children = chapters.flatMap(({ title, paragraphs }) => [
    new Paragraph({ text: title, heading: HeadingLevel.HEADING_1 }),
    ...paragraphs.map(toWordParagraph),
  ])
  return { chapters, bytes: await Packer.toBuffer(new Document({ sections: [{ children }] })) }
}

/** In three runs, as Word leaves a paragraph with one phrase in italics. */
const toWordParagraph = (text: string) =>
  new Paragraph({
    children: [
      new TextRun(text.slice(0, 60)),
      new TextRun({ text: text.slice(60, 90), italics: true }),
      new TextRun(text.slice(90)),
    ],
  })
