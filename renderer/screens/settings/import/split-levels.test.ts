// @vitest-environment happy-dom
import { importDocumentFile } from '@pages/editor/import/import-document'
import { expect, it } from 'vitest'
import { suggestedSplitLevels } from './split-levels'

// The prologue case has 4 headings of level 1 and 5 of level 2, so level 1 holds parts and both
// levels are cut. With titles of two lines there are 2 of each: level 1 holds the chapters.
it.each([
  ['a title and chapters', '# Book\n\n## One\n\na\n\n## Two\n\nb', [2]],
  ['a part behind a dedication', '## To you\n\na\n\n# Part\n\n## One\n\nb', [1, 2]],
  [
    'parts with chapters, between a prologue and an epilogue,',
    '# Prologue\n\na\n\n# I\n\n## One\n\nb\n\n## Two\n\nc\n\n## Three\n\nd\n\n# II\n\n## Four\n\ne\n\n## Five\n\nf\n\n# Epilogue\n\ng',
    [1, 2],
  ],
  ['chapters with titles of two lines', '# One\n\n## Rain\n\na\n\n# Two\n\n## Fog\n\nb', [1]],
  ['chapters with scenes', '# One\n\na\n\n## b\n\nc\n\n# Two\n\nd\n\n## e\n\nf', [1]],
  ['one chapter', '# One\n\n## a\n\nb', []],
  ['no day of a diary', '# Rain\n\na\n\n# Fog\n\nb', [], '2015-02-01.md'],
])('suggests to cut %s at its chapters', async (_, text, levels, name = 'a.md') => {
  // The name matters: a date makes the suggestion empty, whatever headings the text has.
  const draft = await importDocumentFile(new File([text], name), true)
  expect(suggestedSplitLevels(draft)).toEqual(levels)
})
