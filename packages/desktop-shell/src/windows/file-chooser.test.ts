/*
 * Plays the browser's part against a fake session: a field asks for files, the stubbed dialog
 * returns paths or none, and the test checks which command then reaches the page.
 */
import { afterEach, expect, it, vi } from 'vitest'
import type { Parameters, Session } from '../browser/protocol'
import { system } from '../system/system'
import { replaceFileChooser } from './file-chooser'

afterEach(() => vi.restoreAllMocks())

it.each([
  ['the chosen files', ['/books/a.docx', '/books/b.md'], 'DOM.setFileInputFiles'],
  ['word that the writer chose none', [], 'Runtime.callFunctionOn'],
])('gives the page %s', async (_, paths, command) => {
  const choose = vi.spyOn(system, 'chooseFiles').mockResolvedValue(paths)
  let open = (_: Parameters) => {}
  // Every command gets this same reply, so it carries both parts that the handler reads: `object`
  // after resolving the node, `node` after describing it.
  const send = vi.fn(async (_command: string, _parameters?: Parameters) => ({
    node: { attributes: ['type', 'file', 'accept', '.docx, .md,text/markdown'] },
    object: { objectId: 'field' },
  }))
  const tell = vi.fn()
  const on = (_event: string, listener: typeof open) => {
    open = listener
  }
  await replaceFileChooser({ send, tell, on } as unknown as Session, 'Larkspine')
  open({ backendNodeId: 7, mode: 'selectMultiple' })

  const commands = () => send.mock.calls.map(([sent]) => sent)
  // `open` returns before the handler has finished its chain of awaits, so the command is polled
  // for.
  await vi.waitFor(() => expect(commands()).toContain(command))
  expect(choose).toHaveBeenCalledWith({
    title: 'Larkspine',
    selects: 'files',
    filters: [{ name: '.docx .md', extensions: ['docx', 'md'] }],
  })
  if (paths.length > 0) {
    expect(send).toHaveBeenCalledWith(command, { files: paths, objectId: 'field' })
  }
})
