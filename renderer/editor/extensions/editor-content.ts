import { richContentExtensions } from '@shared/content/schema/rich-content-schema'
import { type AnyExtension, type Extensions, flattenExtensions } from '@tiptap/core'

/**
 * What nodes and marks do on screen, by name. Each extends the one of the stored document, so that
 * every editor reads and writes exactly what the database holds.
 */
const onScreen: ReadonlyMap<string, (stored: AnyExtension) => AnyExtension> = new Map([
  // Links in the text are the program's to open: the page must never leave.
  ['link', stored => stored.configure({ openOnClick: false, defaultProtocol: 'https' })],
])

/** All nodes and marks that a document may hold, as editors show them. */
export const editorContent: Extensions = flattenExtensions(richContentExtensions)
  .filter(({ name }) => name !== 'starterKit')
  .map(stored => onScreen.get(stored.name)?.(stored) ?? stored)
