/*
 * Takes twenty paragraphs in a row from the help and splits them into passages, each changed by
 * the editor, by the writer or by nobody. From these it builds three documents: the base, the
 * editor's file as it comes back through keepUnchanged, and the writer's newer text. Their merge
 * must yield the changed side of every passage, in order. Seeds count up by one for each merge, so
 * the seed in a failure message can be run alone.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { keepUnchanged } from '@pages/editor/import/keep-unchanged'
import { assembleBranchMerge } from '@shared/branch-merge/assemble-branch-merge'
import {
  compareBranchDocuments,
  defaultMergeChoices,
} from '@shared/branch-merge/compare-branch-documents'
import type { RichContentNode } from '@shared/content/rich-content'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'
import { doc, paragraph, title, withAttrs } from '@shared/content/testing/documents'
import type { Editor } from '@tiptap/core'
import { type Random, type Soak, type SoakOptions, seededRandom } from './lib/soak'

/**
 * An editor corrects a chapter in a file, while its writer goes on with it. Each leaves the paragraphs alone that the other
 * changes: their merge asks nothing, and has what both wrote, word for word and in its order.
 */
const soak: Soak = { usualTimes: 5000, run }
export default soak

const PARAGRAPHS = 20

async function run({ times, seed }: SoakOptions) {
  const prose = readProse()
  const failed: string[] = []
  for (let merge = seed; merge < seed + times; merge += 1) {
    const random = seededRandom(merge)
    const start = random.integer(prose.length - PARAGRAPHS)
    const passages = changePassages(prose.slice(start, start + PARAGRAPHS), random)
    const [expected, merged] = [passages.flatMap(({ after }) => after), mergePassages(passages)]
    const at = expected.findIndex((line, index) => line !== merged[index])
    // Equal lines are not enough, as the merge could still have more paragraphs at its end.
    if (at < 0 && merged.length === expected.length) continue
    failed.push(`Seed ${merge}:\n  ${merged[at]}\nin place of\n  ${expected[at]}`)
  }
  if (failed.length > 0) throw new Error(failed.join('\n'))
}

/** The help is the longest prose here. */
function readProse(): string[] {
  const folder = 'packages/content/help/pages'
  return readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(name => name.endsWith('.md'))
    .sort()
    .flatMap(name => readFileSync(join(folder, name), 'utf8').split(/\n+/))
    .filter(line => /^\p{L}/u.test(line))
}

type Lines = readonly string[]

type Passage = {
  readonly changedBy?: 'editor' | 'writer'
  readonly before: Lines
  readonly after: Lines
}

const NEW_WORDS = ['quite', 'rather', 'perhaps', 'indeed', 'soon']

const joinLines = (lines: Lines): Lines => [lines.join(' ')]

const correct =
  (share: number) =>
  (lines: Lines, random: Random): Lines =>
    lines.map(line =>
      line.replace(/\p{L}+/gu, word => (random.next() < share ? random.pick(NEW_WORDS) : word)),
    )

/**
 * The light correction stands here twice, so it is drawn in two cases of seven.
 */
const CHANGES: readonly ((lines: Lines, random: Random) => Lines)[] = [
  correct(0.05),
  correct(0.05),
  correct(0.3),
  joinLines,
  () => [],
  lines => lines.flatMap(line => line.split(/(?<=[.!?]) (?=\p{Lu})/u)),
  (lines, random) => [...lines, `It was the ${random.integer(1000)}th letter, and the shortest.`],
]

function changePassages(lines: Lines, random: Random): Passage[] {
  const passages: Passage[] = []
  // Moves on by the paragraphs the passage took, two for a join. At the last index, 19, the slice
  // finds only one, and the join leaves it as it was.
  for (let at = 0; at < lines.length; at += passages.at(-1)!.before.length) {
    const changedBy = random.pick(['editor', 'writer', undefined, undefined, undefined] as const)
    const change = random.pick(CHANGES)
    const before = lines.slice(at, at + (changedBy && change === joinLines ? 2 : 1))
    passages.push({ changedBy, before, after: changedBy ? change(before, random) : before })
  }
  return passages
}

/** The words of the merge, a line for each paragraph. */
function mergePassages(passages: readonly Passage[]): Lines {
  // Without an argument every passage is written as it was. Ids come from the place of the
  // passage, so all versions share them: passage 3 split in two has 3-0 and 3-1, where the base
  // has 3-0.
  const write = (changedBy?: Passage['changedBy']) =>
    passages.flatMap((passage, at) =>
      (changedBy && passage.changedBy === changedBy ? passage.after : passage.before).map(
        (line, index) => withAttrs({ blockId: `${at}-${index}` }, paragraph(line)),
      ),
    )
  const toText = (blocks: readonly RichContentNode[]) => doc(title('Ebb'), ...blocks)
  const base = parseRichContent(toText(write()))
  // The ids are dropped, so keepUnchanged has only the content by which to match these blocks with
  // the document.
  const file = write('editor').map(({ attrs: _, ...block }) => block)
  // These two fields stand in for a whole editor, which the cast below hides from the type check;
  // if keepUnchanged comes to read more, it has to be added here.
  const state = { doc: base, schema: base.type.schema }
  const returned = toText(keepUnchanged({ state } as unknown as Editor, file, 'docx'))
  const target = toText(write('writer'))
  const hunks = compareBranchDocuments(base.toJSON(), returned, target)
  const { merged } = assembleBranchMerge(target, hunks, defaultMergeChoices(hunks, false))
  // Leaves out the title, which the passages do not have.
  return merged.content!.slice(1).map(({ content }) => content?.[0]?.text ?? '')
}
