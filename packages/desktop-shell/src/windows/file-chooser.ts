import type { Parameters, Session } from '../browser/protocol'
import { createChooser } from '../dialogs/choose-once'
import { system } from '../system/system'
import type { FileFilter } from '../types'

const CANCEL = "function () { this.dispatchEvent(new Event('cancel')) }"

const chooseOnce = createChooser()

/** Shows the system's dialog, under this title, wherever the page has the writer choose files. */
export async function replaceFileChooser(session: Session, title: string): Promise<void> {
  const intercept = (enabled: boolean) =>
    session.send('Page.setInterceptFileChooserDialog', { enabled })

  async function answer({ backendNodeId, mode }: Parameters): Promise<void> {
    // also keeps a field that is not in the document from being collected while the dialog is open
    const { object } = await session.send('DOM.resolveNode', { backendNodeId })
    const { objectId } = object
    const { node } = await session.send('DOM.describeNode', { objectId })
    const selects = mode === 'selectMultiple' ? 'files' : 'file'
    const filters = filtersOf(attributeOf(node.attributes, 'accept'))
    const files = await chooseOnce<string[]>(title, [], () =>
      system.chooseFiles({ title, selects, filters }),
    )
    if (files.length > 0) await session.send('DOM.setFileInputFiles', { files, objectId })
    else await session.send('Runtime.callFunctionOn', { objectId, functionDeclaration: CANCEL })
    session.tell('Runtime.releaseObject', { objectId })
  }

  // without a program for dialogs, the browser's own is better than none
  session.on('Page.fileChooserOpened', choice =>
    answer(choice).catch(() => intercept(false).catch(() => {})),
  )
  await intercept(true)
}

/** Attributes come as names and values in turn. */
function attributeOf(attributes: readonly string[], name: string): string {
  const at = attributes.indexOf(name)
  return at < 0 ? '' : attributes[at + 1]!
}

/** Of a list such as ".docx,.md,text/markdown", the extensions. */
function filtersOf(accept: string): readonly FileFilter[] {
  const extensions = accept
    .split(',')
    .map(type => type.trim())
    .filter(type => type.startsWith('.'))
  if (extensions.length === 0) return []
  return [{ name: extensions.join(' '), extensions: extensions.map(type => type.slice(1)) }]
}
