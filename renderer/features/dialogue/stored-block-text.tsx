/*
 * Renders a stored rich text block as inline React nodes by walking its tree recursively. Each
 * node is first checked for an entity that it points to, as a mention or through a link mark. It
 * then becomes a chip that can be opened, a plain mention label, its text, or its rendered
 * children, and is wrapped in the tags of its marks. The chip queries the entity's display data
 * for its colour and label, and reports clicks through `onOpen`, which is handed down the tree.
 */
import { colorForSurface, useSurface } from '@pages/foundation/concepts/concept-style'
import {
  displayColors,
  entityDisplayQueryOptions,
  liveMentionLabel,
} from '@pages/foundation/data/mentions/entity-display'
import { Link } from '@pages/foundation/kit/link'
import { parseEntityHref } from '@shared/content/entity-href'
import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import type { RichContentNode } from '@shared/content/rich-content'
import { mentionHtmlAttributes } from '@shared/content/schema/entity-mention'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { useQuery } from '@tanstack/react-query'
import { type CSSProperties, createElement, type ReactNode } from 'react'

type Props = {
  readonly projectId: number
  readonly block: RichContentNode
  readonly onOpen: (entity: DocumentOwner) => void
}

/**
 * A mark that isn't listed, such as `link`, adds no element, and its words are kept.
 */
const MARK_TAGS: Record<string, string> = {
  bold: 'strong',
  italic: 'em',
  strike: 's',
  underline: 'u',
}

/** The words of a stored block with their emphasis; mentions and links to entities can be opened. */
export function StoredBlockText({ block, ...props }: Props): ReactNode {
  if (block.type === 'hardBreak') return <br />
  const entity = entityOf(block)
  const words = entity ? (
    <MentionChipButton {...props} block={block} entity={entity} />
  ) : block.type === 'entityMention' ? (
    getEntityMentionLabel(block.attrs)
  ) : (
    (block.text ??
    // biome-ignore lint/suspicious/noArrayIndexKey: inline nodes have no identity but their place
    block.content?.map((child, index) => <StoredBlockText key={index} {...props} block={child} />))
  )
  // The first mark ends up innermost: bold followed by italic gives an `em` around a `strong`.
  return (block.marks ?? []).reduce<ReactNode>(
    (inner, { type }) => (MARK_TAGS[type] ? createElement(MARK_TAGS[type], null, inner) : inner),
    words,
  )
}

/**
 * Finds the entity behind a mention or a link mark. On null the caller falls back to plain words.
 */
function entityOf({ type, attrs = {}, marks }: RichContentNode): DocumentOwner | null {
  const href =
    type === 'entityMention'
      ? mentionHtmlAttributes(attrs).href
      : marks?.find(mark => mark.type === 'link')?.attrs?.href
  // Puts a slash in front where there is none, so "a/b" and "/a/b" are parsed alike. A node
  // without an address arrives here as "/undefined", so plain text depends on the parser finding
  // no entity in that.
  const target = parseEntityHref(String(href).replace(/^\/?/, '/'))
  return target && target.entityId > 0 ? { type: target.entityType, id: target.entityId } : null
}

function MentionChipButton({
  projectId,
  block,
  entity,
  onOpen,
}: Props & { readonly entity: DocumentOwner }) {
  const surface = useSurface('secondary-sidebar')
  const { data: display } = useQuery(entityDisplayQueryOptions(projectId, entity))
  // Takes the first display colour that has a usable shade for this surface. If there is none, or
  // the query has no data yet, `--mention` gets no value.
  const color = displayColors(display)
    .map(each => colorForSurface(each, surface))
    .find(Boolean)
  return (
    // not a button: that never breaks with its line, and parts from the comma behind it
    <Link
      className="mention"
      style={{ '--mention': color } as CSSProperties}
      onClick={() => onOpen(entity)}
    >
      {block.text ?? liveMentionLabel(block.attrs, display).label}
    </Link>
  )
}
