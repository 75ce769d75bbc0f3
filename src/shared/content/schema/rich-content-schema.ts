import {
  type Extensions,
  getSchema,
  type Mark,
  mergeAttributes,
  type Node as NodeExtension,
} from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { StarterKit } from '@tiptap/starter-kit'
import { invalidDocument } from '../rich-content'
import { codeLanguageClass } from './code-language'
import { Decoration } from './decoration'
import { Details, DetailsContent, DetailsSummary } from './details'
import { DialogueSpeakerMark } from './dialogue-speaker'
import { Divider } from './divider'
import { EntityHeading } from './entity-heading'
import { EntityMention } from './entity-mention'
import { Image } from './image'
import { NoteAnchor } from './note-anchor'
import { SavedContentAttributes } from './saved-content-attributes'
import { Table, TableCell, TableHeader, TableRow } from './table'
import { TaskItem, TaskList } from './task-list'
import { Highlight, Subscript, Superscript, TextStyle } from './text-marks'

/** The standard nodes and marks without the behaviour that only an editing surface needs. */
const StandardNodesAndMarks = StarterKit.configure({
  horizontalRule: false,
  dropcursor: false,
  gapcursor: false,
  listKeymap: false,
  trailingNode: false,
  undoRedo: false,
}).extend({
  addExtensions() {
    return (this.parent?.() ?? []).map(each => {
      if (each.name === 'link') return ourLink(each as Mark)
      if (each.name === 'orderedList') return withNumberStyle(each as NodeExtension)
      return each.name === 'codeBlock' ? withGroupAndClass(each as NodeExtension) : each
    })
  },
})

const ourLink = (link: Mark) =>
  link.extend({
    clearable: false, // clearing the look of words must not lose where they lead
    addAttributes() {
      return {
        ...this.parent?.(),
        // those of a pasted link are names of our own styles too: "fixed inset-0" would cover the window
        class: { default: null, rendered: false, parseHTML: () => null },
      }
    },
  })

const withGroupAndClass = (codeBlock: NodeExtension) =>
  codeBlock.extend({
    group: 'block unsplittable',
    renderHTML: ({ node, HTMLAttributes }) => [
      'pre',
      HTMLAttributes,
      ['code', { class: codeLanguageClass(node.attrs.language) ?? null }, 0],
    ],
  })

const NUMBER_STYLES = new Map<unknown, string>([
  ['a', 'lower-alpha'],
  ['A', 'upper-alpha'],
  ['i', 'lower-roman'],
  ['I', 'upper-roman'],
])

/** Style sheets win over the `type` of a list, so its letters have to be a style too. */
const withNumberStyle = (orderedList: NodeExtension) =>
  orderedList.extend({
    renderHTML({ node, HTMLAttributes }) {
      const style = NUMBER_STYLES.get(node.attrs.type)
      const attributes = style ? { style: `list-style-type: ${style}` } : {}
      return this.parent!({ node, HTMLAttributes: mergeAttributes(HTMLAttributes, attributes) })
    },
  })

/**
 * Everything a stored document may hold. An editor lists the same, each extended by what it does on
 * screen: a node or mark it lacks would be lost with the next save.
 */
export const richContentExtensions: Extensions = [
  DialogueSpeakerMark,
  StandardNodesAndMarks,
  Divider,
  TaskList,
  TaskItem,
  Highlight,
  Subscript,
  Superscript,
  Table,
  TableRow,
  TableCell,
  TableHeader,
  Image,
  TextStyle,
  Details,
  DetailsSummary,
  DetailsContent,
  EntityMention,
  EntityHeading,
  Decoration,
  NoteAnchor,
  SavedContentAttributes,
]

export const richContentSchema = getSchema(richContentExtensions)

/** The document with positions, for walking it. It is never what gets stored. */
export function parseRichContent(value: unknown): Node {
  try {
    const document = richContentSchema.nodeFromJSON(value)
    if (document.type !== richContentSchema.topNodeType) throw new Error('The root is no document')
    document.check()
    return document
  } catch (cause) {
    throw invalidDocument(cause)
  }
}
