import type { ExternalLink } from '@pages/foundation/data/links/external-links'
import { buildEntityHref } from '@shared/content/entity-href'
import { type NamedTarget, nameOfTarget } from './entity-targets'

/** Clears the attributes of another kind of link that the new one replaces. */
const noLink = {
  'data-entity-link': null,
  'data-ref-number': null,
  'data-external-link': null,
  'data-external-link-id': null,
}

/** The attributes of words that lead to another document. */
export const entityLinkAttributes = (target: NamedTarget) => ({
  ...noLink,
  href: buildEntityHref(target.type, target.id),
  title: nameOfTarget(target),
  'data-entity-link': 'true',
})

/** A page of the web. The project lists secure ones only; any other has no id. */
export type WebPage = Pick<ExternalLink, 'title' | 'url'> & { readonly id: number | null }

/** The attributes of words that lead to a page of the web. */
export const externalLinkAttributes = ({ id, title, url }: WebPage) => ({
  ...noLink,
  href: url,
  title,
  'data-external-link': 'true',
  'data-external-link-id': id === null ? null : String(id),
})
