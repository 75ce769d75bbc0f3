import {
  liveMentionLabel,
  type SubscribeMentionDisplay,
} from '@pages/foundation/data/mentions/entity-display'
import { parseEntityHref } from '@shared/content/entity-href'
import { getEntityMentionLabel, relabelled } from '@shared/content/entity-mentions'
import type { RichContentAttributes } from '@shared/content/rich-content'
import { mentionHtmlAttributes } from '@shared/content/schema/entity-mention'
import { type Editor, Extension } from '@tiptap/core'
import {
  type DOMOutputSpec,
  DOMSerializer,
  Fragment,
  type Mark,
  type Schema,
  Slice,
} from '@tiptap/pm/model'
import { Plugin } from '@tiptap/pm/state'

type Displays = { readonly subscribe?: SubscribeMentionDisplay }

type ElementOutput = readonly [string, object, ...unknown[]]

type Options = Displays & { readonly getProjectUuid?: () => string | null }

declare module '@tiptap/core' {
  interface Storage {
    mentionDisplays?: Displays
  }
}

/** Shows the current names of mentions and speakers. Without `subscribe` they show their stored labels. */
export const MentionDisplays = Extension.create<Options, Displays>({
  name: 'mentionDisplays',
  addStorage() {
    return { subscribe: this.options.subscribe }
  },
  addProseMirrorPlugins() {
    const { editor } = this
    const { getProjectUuid = () => null } = this.options
    return [
      new Plugin({
        props: {
          clipboardSerializer: clipboardSerializerFor(editor.schema, getProjectUuid),
          transformCopied: ({ content, openStart, openEnd }) =>
            new Slice(withShownLabels(editor, content), openStart, openEnd),
        },
      }),
    ]
  },
})

/** The label that a mention shows. The stored one may be older. */
export function shownMentionLabel(
  editor: Editor | undefined,
  attributes: RichContentAttributes | undefined = {},
): string {
  let label = getEntityMentionLabel(attributes)
  const target = parseEntityHref(String(mentionHtmlAttributes(attributes).href))
  if (!target) return label
  const { entityType: type, entityId: id } = target
  const stop = editor?.storage.mentionDisplays?.subscribe?.({ type, id }, display => {
    label = liveMentionLabel(attributes, display).label
  })
  stop?.()
  return label
}

/** What ProseMirror itself shows in an empty paragraph. Read again, it is no line break of the text. */
const OPEN_LINE = ['br', { class: 'ProseMirror-trailingBreak' }]

/**
 * For the clipboard: removes the addresses of mentions, which would be dead links in other programs, and adds the
 * project's uuid to all links into the project. An empty paragraph, as between two scenes, is kept open: mails and
 * word processors would not show it.
 */
function clipboardSerializerFor(schema: Schema, getProjectUuid: () => string | null) {
  const nodes = DOMSerializer.nodesFromSchema(schema)
  const marks = DOMSerializer.marksFromSchema(schema)
  const ofProject =
    (type: string) =>
    (mark: Mark, isInline: boolean): DOMOutputSpec => {
      const [tag, attributes, ...content] = marks[type]!(mark, isInline) as ElementOutput
      const leadsOut = type === 'link' && !parseEntityHref(String(mark.attrs.href))
      return [
        tag,
        { 'data-project': leadsOut ? null : getProjectUuid(), ...attributes },
        ...content,
      ]
    }
  return new DOMSerializer(
    {
      ...nodes,
      paragraph(node) {
        const [tag, attributes, content] = nodes.paragraph!(node) as ElementOutput
        return [tag, attributes, node.childCount > 0 ? content : OPEN_LINE]
      },
      entityMention({ attrs }) {
        const { href, ...attributes } = mentionHtmlAttributes(attrs)
        const copied = { 'data-project': getProjectUuid(), ...attributes, 'data-href': href }
        return ['span', copied, getEntityMentionLabel(attrs)]
      },
    },
    { ...marks, link: ofProject('link'), dialogueSpeaker: ofProject('dialogueSpeaker') },
  )
}

/** Text copied from another project loses its mentions, links and speakers, whose ids mean something else here. */
export const withoutForeignReferences = (html: string, projectUuid: string | null) =>
  html.replace(
    / data-project="([^"]*)"(?: (?!data-pm-slice)[\w-]+="[^"]*")*/g,
    (attributes, uuid) => (projectUuid === null || uuid === projectUuid ? attributes : ''),
  )

/** Replaces stored labels by the current names in copied text. */
const withShownLabels = (editor: Editor, { content }: Fragment): Fragment =>
  Fragment.fromArray(
    content.map(node => {
      if (node.type.name !== 'entityMention')
        return node.isLeaf ? node : node.copy(withShownLabels(editor, node.content))
      const attributes = relabelled(node.attrs, shownMentionLabel(editor, node.attrs))
      return node.type.create(attributes, null, node.marks)
    }),
  )
