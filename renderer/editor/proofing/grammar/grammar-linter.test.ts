import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { createGrammarLinter } from './grammar-linter'

const lint = createGrammarLinter()

async function markedIn(text: string, heading = false) {
  const issues = await lint({ block: { text, heading }, language: 'en-GB', ruleOverrides: {} })
  return issues.map(({ source }) => source)
}

it.each(['en-GB', 'en-US'])('finds nothing in a page of good %s', async language => {
  const path = `../../../../src/main/spelling/good-prose/${language}.txt`
  const page = readFileSync(new URL(path, import.meta.url), 'utf8')
  for (const paragraph of page.split('\n\n')) expect(await markedIn(paragraph)).toEqual([])
})

it.each([
  'Ida looked out the window. Shit. It was raining, and very cold.',
  'He sprang up, spat, and thrust his hands in his pockets.',
  'She’d lay an extra place, and they’d fell a tree for it.',
  'She had had enough of Mr. and Mrs. Hale. Oh! how she had.',
  '“And then,” said Al, “the old man swam to and fro, and waited...',
  'Nobody in their right mind . . . well, nobody loads a .38 at 5 a.m.',
  '“You guys ready? Where’d he go? I wish he was here. We have a couple hours, and I’m broke.”',
])('accepts "%s"', async text => {
  expect(await markedIn(text)).toEqual([])
})

it('accepts a chapter’s title as its writer wrote it', async () => {
  expect(await markedIn('The man in the snow', true)).toEqual([])
})

it.each([
  ['He walk to the door.', 'walk'],
  ['She ate a apple.', 'a'],
  ['He had lay there since dawn.', 'lay'],
  ['I could of told you that.', 'could of'],
  ['She had broke the cup.', 'broke'],
  ['The the door opened.', 'The the'],
  ['He left. then she cried.', 'then'],
  ['He was taller then his brother.', 'then'],
])('finds the mistake in "%s"', async (text, mistake) => {
  expect(await markedIn(text)).toEqual([mistake])
})
