/*
 * Checks that a stored document whose JSON no longer parses still gives its words, and that text
 * which never was a document comes back unchanged. Both go through deserialize, which turns to
 * salvaging only after parsing fails.
 */
import { expect, it } from 'vitest'
import { deserialize, isSalvaged } from './rich-content'
import { doc, node, paragraph, text, title, withAttrs } from './testing/documents'

const mention = withAttrs({ entityId: 3, labelSnapshot: 'Oda' }, node('entityMention'))
/**
 * The bold run ends in a backslash, which JSON escapes: a pattern that took the closing quote for
 * an escaped one would run on past the word.
 */
const whole = JSON.stringify(
  doc(
    title('Ebb'),
    paragraph('“Early,” said ', text('Pell\\', 'bold'), ' to ', mention, '.'),
    node('bulletList', node('listItem', paragraph('One')), node('listItem', paragraph('Two'))),
    paragraph('The end'),
  ),
)

it.each([
  ['cut off', whole.slice(0, -3), 'The end'],
  ['cut off in a word', whole.slice(0, whole.indexOf(' end')), 'The'],
  ['overwritten in its middle', whole.replace('"listItem"', '\0\0\0\0'), 'The end'],
])('keeps the words of a document that was %s', (_, damaged, last) => {
  const salvaged = deserialize(damaged)
  expect(isSalvaged(salvaged)).toBe(true)
  // Five runs join into one paragraph without the bold mark, and list items become plain
  // paragraphs.
  expect(salvaged).toMatchObject(
    doc(
      title('Ebb'),
      ...['“Early,” said Pell\\ to Oda.', 'One', 'Two', last].map(line => paragraph(line)),
    ),
  )
})

it.each(['Once upon a time', '{"type": a brace opens this old text'])(
  'leaves %j as it is',
  text => {
    expect(deserialize(text)).toBe(text)
  },
)
