// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openEditor } from '../../testing/open-editor'
import { rememberMove } from './moved-passages'

test('a passage that was dragged into another text stays there when its own text is closed', () => {
  const [source, target] = ['The bell rang.', 'Nobody came.'].map(text => {
    const editor = openEditor([text])
    editor.mount(document.createElement('div'))
    return editor
  })
  const passage = source!.state.doc.slice(4, 9)
  source!.commands.deleteRange({ from: 4, to: 9 })
  target!.commands.insertContentAt(1, ' bell')
  rememberMove({ source: source!.view, target: target!.view, passage, from: 4 })
  target!.commands.insertContentAt(18, ' At all.')
  source!.destroy()
  const undone = [1, 2, 3].map(() => {
    target!.commands.undo()
    return target!.getText()
  })
  expect(undone).toEqual(Array(3).fill(' bellNobody came.'))
})
