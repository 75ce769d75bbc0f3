/*
 * Defines an inline atom that points to an entity and carries the words it had when it was made.
 * Parsing takes an `a` or `span` flagged as a mention and lets `readMention` find the target in
 * its link; rendering goes the other way and builds the link from type and id. HTML and plain text
 * both get their visible words from `getEntityMentionLabel`, so the two agree.
 */
import { mergeAttributes, Node } from '@tiptap/core'
import { buildEntityHref, parseEntityHref } from '../entity-href'
import { getEntityMentionLabel } from '../entity-mentions'
import type { RichContentAttributes } from '../rich-content'
import { type HtmlElement, wholeNumber } from './html-attribute'

/** A concept or segment named in the text. It shows the name of today, and keeps the one of its day. */
export const EntityMention = Node.create({
  name: 'entityMention',
  group: 'inline',
  inline: true,
  atom: true,
  selectable: true,

  addAttributes() {
    return {
      entityType: { default: null },
      entityId: { default: null },
      href: { default: null },
      labelSnapshot: { default: '' },
      label: { default: null },
      displayMode: { default: 'canonical' },
      aliasId: { default: null },
      isCapitalized: { default: null },
      'data-entity-mention': { default: 'true' },
      'data-entity-link': { default: 'true' },
    }
  },

  // Rules with a higher priority are tried first and the default is 50, so a mention's `a` is
  // tested here before the rule for ordinary links can claim it. Where `readMention` returns false
  // this rule does not match, and the others get their turn.
  parseHTML() {
    // copied text has a `span`
    return ['a', 'span'].map(name => ({
      tag: `${name}[data-entity-mention="true"]`,
      priority: 1100,
      getAttrs: readMention,
    }))
  },

  // Only `class` is taken from the ready-made attributes, as the others would bear the document's
  // own names, such as `entityId`. An attribute that `mentionHtmlAttributes` does not list is
  // therefore missing from the tag.
  renderHTML({ node, HTMLAttributes: { class: className } }) {
    const attributes = mergeAttributes({ class: className }, mentionHtmlAttributes(node.attrs))
    return ['a', attributes, getEntityMentionLabel(node.attrs)]
  },

  renderText({ node }) {
    return getEntityMentionLabel(node.attrs)
  },
})

/**
 * A complete target gets a fresh link, so a stored `href` matters only while type or id is
 * missing. The alias and the capital are left out when unset; a capital of false is written as
 * 'false', which keeps it apart from null.
 */
export function mentionHtmlAttributes(mention: RichContentAttributes): Record<string, unknown> {
  const { entityType, entityId, aliasId } = mention
  const isKnown = typeof entityType === 'string' && typeof entityId === 'number'
  return {
    href: isKnown ? buildEntityHref(entityType, entityId) : (mention.href ?? ''),
    'data-entity-mention': 'true',
    'data-entity-link': 'true',
    'data-entity-type': entityType,
    'data-entity-id': entityId,
    'data-label-snapshot': mention.labelSnapshot,
    'data-display-mode': mention.displayMode === 'alias' ? 'alias' : 'canonical',
    ...(typeof aliasId === 'number' && { 'data-alias-id': aliasId }),
    ...(typeof mention.isCapitalized === 'boolean' && {
      'data-capitalized': String(mention.isCapitalized),
    }),
  }
}

/** Links of the older kind, to a chapter, are no mentions when they are pasted. */
function readMention(element: HtmlElement) {
  // A `span` may hold its link in `data-href`; with neither attribute there is no target to find.
  const href = element.getAttribute('href') ?? element.getAttribute('data-href') ?? ''
  const target = href.startsWith('/chapters/') ? null : parseEntityHref(href)
  if (!target) return false
  return {
    ...target,
    labelSnapshot: element.getAttribute('data-label-snapshot') ?? element.textContent ?? '',
    displayMode: element.getAttribute('data-display-mode') === 'alias' ? 'alias' : 'canonical',
    aliasId: wholeNumber(element.getAttribute('data-alias-id')),
    isCapitalized: capitalOf(element.getAttribute('data-capitalized')),
  }
}

/**
 * Three states: 'true' and 'false' become booleans, and anything else is null, which means not
 * decided.
 */
const capitalOf = (written: string | null) =>
  written === 'true' || written === 'false' ? written === 'true' : null
