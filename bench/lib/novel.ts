/*
 * Generates the chapters of a novel and stores them as one manuscript in a new project. Each
 * chapter's blocks are rearranged before all of them are handed over together, and the result
 * carries openAt from the project's creation along.
 */
import type { RichContentNode } from '@shared/content/rich-content'
import { node, paragraph, withAttrs } from '@shared/content/testing/documents'
import { makeManuscript, makeProject } from '../../tests/lib/make-manuscript'
import type { Program } from '../../tests/lib/program'
import { seededRandom } from '../../tests/soak/lib/soak'
import { writeChapter } from './chapter'

const CHAPTERS = 30
const WORDS_A_CHAPTER = 4_000

/** A manuscript of 120,000 words in paragraphs and headings; `opening` begins its first chapter. */
export async function makeNovel(program: Program, opening: readonly RichContentNode[] = []) {
  const { landing, projectId, openAt } = await makeProject(program)
  const segments = Array.from({ length: CHAPTERS }, (_, at) => {
    // The chapter's index is its seed, so chapters differ from one another without depending on
    // the order in which they are made.
    const chapter = writeChapter(seededRandom(at), WORDS_A_CHAPTER, [1, 2, 3])
    const [title, ...blocks] = chapter.content!
    // The title stays first, so the opening comes directly after it. The subheading follows the
    // first 20 generated blocks.
    const content = [
      title!,
      ...(at === 0 ? opening : []),
      ...blocks.toSpliced(20, 0, withAttrs({ level: 2 }, node('heading', 'Later'))),
      paragraph('End.'),
    ]
    return { section: 'body', name: `Chapter ${at + 1}`, description: { ...chapter, content } }
  })
  return { ...(await makeManuscript(landing, { projectId, name: 'Novel', segments })), openAt }
}
