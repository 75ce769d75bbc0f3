// @vitest-environment happy-dom
import { closeHistory } from '@tiptap/pm/history'
import { expect, test } from 'vitest'
import { openEditor } from '../../testing/open-editor'
import { removeMoved } from './moved-passages'

/** Moves the second of three like words. */
function moveWord(steps = 0) {
  const [source, target] = ['No. No. No. Who?', 'Fog.'].map(text => {
    const editor = openEditor([text])
    editor.mount(document.createElement('div'))
    return editor
  }) as [ReturnType<typeof openEditor>, ReturnType<typeof openEditor>]
  write(target, steps)
  const { doc } = target.state
  target.commands.insertContentAt(1, 'No. ')
  removeMoved(source.view, target.view, source.state.tr.delete(5, 9), doc)
  return { source, target, read: () => [source.getText(), target.getText()] }
}

function write({ view }: ReturnType<typeof openEditor>, steps: number) {
  for (let step = 0; step < steps; step += 1)
    view.dispatch(closeHistory(view.state.tr.insertText('x', view.state.doc.content.size - 1)))
}

test.each(['source', 'target'] as const)('a move is undone and redone in both texts: %s', side => {
  const move = moveWord()
  move[side].commands.undo()
  expect(move.read()).toEqual(['No. No. No. Who?', 'Fog.'])
  move[side].commands.redo()
  expect(move.read()).toEqual(['No. No. Who?', 'No. Fog.'])
})

test('what was written since in its own text is undone without the passage that came back', () => {
  const { source, target, read } = moveWord()
  source.commands.insertContentAt(1, 'Ay. ')
  target.commands.undo()
  expect(read()).toEqual(['Ay. No. No. No. Who?', 'Fog.'])
  for (const _ of [1, 2]) {
    source.commands.undo()
    expect(read()).toEqual(['No. No. No. Who?', 'Fog.'])
  }
})

test('a move is undone and redone in its own text, while what was written behind the passage stays', () => {
  const { source, target, read } = moveWord()
  target.view.dispatch(closeHistory(target.state.tr.insertText('Ay. ', 5)))
  for (const _ of [1, 2]) {
    source.commands.undo()
    expect(read()).toEqual(['No. No. No. Who?', 'Ay. Fog.'])
    source.commands.redo()
    expect(read()).toEqual(['No. No. Who?', 'No. Ay. Fog.'])
  }
  source.commands.undo()
  for (const _ of [1, 2]) target.commands.undo()
  for (const _ of [1, 2]) target.commands.redo()
  expect(read()).toEqual(['No. No. No. Who?', 'Ay. Fog.'])
})

test('a passage that was changed where it was dropped stays there when its own text takes it back', () => {
  const { source, target, read } = moveWord()
  target.view.dispatch(closeHistory(target.state.tr.insertText('w', 3)))
  source.commands.undo()
  expect(read()).toEqual(['No. No. No. Who?', 'Now. Fog.'])
  source.commands.redo()
  expect(read()).toEqual(['No. No. Who?', 'Now. Fog.'])
})

test('a move is undone in both texts after a long history has lost its oldest steps', () => {
  const { target, read } = moveWord(115)
  write(target, 10)
  for (let step = 0; step < 11; step += 1) target.commands.undo()
  expect(read()).toEqual(['No. No. No. Who?', `Fog.${'x'.repeat(115)}`])
})

test('a passage that was dragged into another text stays there when its own text is closed', () => {
  const { source, target } = moveWord()
  target.commands.insertContentAt(9, ' At all.')
  source.destroy()
  const undone = [1, 2, 3].map(() => {
    target.commands.undo()
    return target.getText()
  })
  expect(undone).toEqual(Array(3).fill('No. Fog.'))
})
