import { type Fragment, Mark } from '@tiptap/pm/model'

const REFERENCES: readonly string[] = ['noteAnchor', 'link']

/**
 * The marks for what takes the place of these words: the look of their first letter, but the notes and the link of
 * all, as nothing else leads to them.
 */
export function marksOfWords({ content }: Fragment): readonly Mark[] {
  const references = content
    .toReversed()
    .flatMap(({ marks }) => marks.filter(({ type }) => REFERENCES.includes(type.name)))
  return [...references, ...(content[0]?.marks ?? [])].reduce(
    (marks, mark) => mark.addToSet(marks),
    Mark.none,
  )
}
