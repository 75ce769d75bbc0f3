// @vitest-environment happy-dom
import type { Editor } from '@tiptap/core'
import { expect, test } from 'vitest'
import { openEditor } from '../../testing/open-editor'
import { rememberMove } from './moved-passages'

const openMounted = (text: string) => {
  const editor = openEditor([text])
  editor.mount(document.createElement('div'))
  return editor
}

test.each<[string, (source: Editor) => unknown, string]>([
  ['at once', () => {}, ''],
  ['after it was undone in its own text', source => source.commands.undo(), ''],
  ['after more was written there', source => source.commands.insertContentAt(1, 'Ay. '), 'Ay. '],
])('one of three like words comes back once when its move is undone %s', (_, change, more) => {
  const [source, target] = [openMounted('No. No. No. Who?'), openMounted('Fog.')]
  const texts = () => [source, target].map(editor => editor.getText())
  const passage = source.state.doc.slice(5, 9)
  source.commands.deleteRange({ from: 5, to: 9 })
  target.commands.insertContentAt(1, 'No. ')
  rememberMove({ source: source.view, target: target.view, passage, from: 5 })
  change(source)
  target.commands.undo()
  expect(texts()).toEqual([`${more}No. No. No. Who?`, 'Fog.'])
  target.commands.redo()
  expect(texts()).toEqual([`${more}No. No. Who?`, 'No. Fog.'])
})

test('a passage that was dragged into another text stays there when its own text is closed', () => {
  const [source, target] = [openMounted('The bell rang.'), openMounted('Nobody came.')]
  const passage = source.state.doc.slice(4, 9)
  source.commands.deleteRange({ from: 4, to: 9 })
  target.commands.insertContentAt(1, ' bell')
  rememberMove({ source: source.view, target: target.view, passage, from: 4 })
  target.commands.insertContentAt(18, ' At all.')
  source.destroy()
  const undone = [1, 2, 3].map(() => {
    target.commands.undo()
    return target.getText()
  })
  expect(undone).toEqual(Array(3).fill(' bellNobody came.'))
})
