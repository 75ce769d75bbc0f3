// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openEditor } from '../../testing/open-editor'
import { rememberMove } from './moved-passages'

const openMounted = (text: string) => {
  const editor = openEditor([text])
  editor.mount(document.createElement('div'))
  return editor
}

test.each([false, true])(
  'one of two like words comes back once when its move is undone, also in its own text: %s',
  isUndoneThere => {
    const [source, target] = [openMounted('No. No. Who?'), openMounted('Fog.')]
    const passage = source.state.doc.slice(5, 9)
    source.commands.deleteRange({ from: 5, to: 9 })
    target.commands.insertContentAt(1, 'No. ')
    rememberMove({ source: source.view, target: target.view, passage, from: 5 })
    if (isUndoneThere) source.commands.undo()
    target.commands.undo()
    expect([source, target].map(editor => editor.getText())).toEqual(['No. No. Who?', 'Fog.'])
    target.commands.redo()
    expect([source, target].map(editor => editor.getText())).toEqual(['No. Who?', 'No. Fog.'])
  },
)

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
