import {
  liveMentionLabel,
  type SubscribeMentionDisplay,
} from '@pages/foundation/data/mentions/entity-display'
import { parseEntityHref } from '@shared/content/entity-href'
import { getEntityMentionLabel } from '@shared/content/entity-mentions'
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

type MarkOutput = readonly [string, object, ...unknown[]]

type Options = Displays & { readonly getProjectId?: () => number | null }

declare module '@tiptap/core' {
  interface Storage {
    mentionDisplays?: Displays
  }
}

/** Gives mentions and speakers their current names. Without `subscribe` they show their stored labels. */
export const MentionDisplays = Extension.create<Options, Displays>({
  name: 'mentionDisplays',
  addStorage() {
    return { subscribe: this.options.subscribe }
  },
  addProseMirrorPlugins() {
    const { editor } = this
    const { getProjectId = () => null } = this.options
    return [
      new Plugin({
        props: {
          clipboardSerializer: clipboardSerializerFor(editor.schema, getProjectId),
          transformCopied: ({ content, openStart, openEnd }) =>
            new Slice(withShownLabels(editor, content), openStart, openEnd),
        },
      }),
    ]
  },
})

/** What a mention reads on the screen. Its stored label may be older. */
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

/**
 * In other programs the address of a mention leads nowhere, and each name would stand there as a blue link.
 * All that leads to a page of the project says which project that is.
 */
function clipboardSerializerFor(schema: Schema, getProjectId: () => number | null) {
  const marks = DOMSerializer.marksFromSchema(schema)
  const ofProject =
    (type: string) =>
    (mark: Mark, isInline: boolean): DOMOutputSpec => {
      const [tag, attributes, ...content] = marks[type]!(mark, isInline) as MarkOutput
      const leadsOut = type === 'link' && !parseEntityHref(String(mark.attrs.href))
      return [tag, { 'data-project': leadsOut ? null : getProjectId(), ...attributes }, ...content]
    }
  return new DOMSerializer(
    {
      ...DOMSerializer.nodesFromSchema(schema),
      entityMention({ attrs }) {
        const { href, ...attributes } = mentionHtmlAttributes(attrs)
        const copied = { 'data-project': getProjectId(), ...attributes, 'data-href': href }
        return ['span', copied, getEntityMentionLabel(attrs)]
      },
    },
    { ...marks, link: ofProject('link'), dialogueSpeaker: ofProject('dialogueSpeaker') },
  )
}

/**
 * In another project a mention, link or speaker would lead nowhere, and change its name with a book that isn't
 * open. Without its attributes it is plain text.
 */
export const withoutForeignReferences = (html: string, projectId: number | null) =>
  html.replace(/ data-project="(\d+)"(?: (?!data-pm-slice)[\w-]+="[^"]*")*/g, (attributes, id) =>
    projectId === null || Number(id) === projectId ? attributes : '',
  )

/** Copied text goes to other programs with the names that are shown, not the stored labels. */
const withShownLabels = (editor: Editor, { content }: Fragment): Fragment =>
  Fragment.fromArray(
    content.map(node => {
      if (node.type.name !== 'entityMention')
        return node.isLeaf ? node : node.copy(withShownLabels(editor, node.content))
      const labelSnapshot = shownMentionLabel(editor, node.attrs)
      return node.type.create({ ...node.attrs, labelSnapshot }, null, node.marks)
    }),
  )
