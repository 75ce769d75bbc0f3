import { type ParsedEntityHref, parseEntityHref } from '@shared/content/entity-href'
import type { Editor } from '@tiptap/core'
import { NodeSelection } from '@tiptap/pm/state'
import { addressOf } from '../../nodes/mention-view'

/** What a link in the text leads to. */
export type PreviewLink =
  | (ParsedEntityHref & {
      readonly kind: 'entity'
      /** A speaker's name, which can't be changed here. */
      readonly isSpeaker: boolean
    })
  | {
      readonly kind: 'external'
      readonly href: string
      readonly externalLinkId: number | null
      readonly title: string
    }
  /** A mail address, or one that leads nowhere, such as to a file beside the one that was imported. */
  | { readonly kind: 'other'; readonly href: string; readonly isMail: boolean }

export type WebLink = Extract<PreviewLink, { readonly kind: 'external' }>

/** A link, and where in the text it stands. */
export type PlacedLink = { readonly link: PreviewLink; readonly element: HTMLElement }

/** Also matches typed and pasted addresses, which have no attribute. */
const EXTERNAL_LINK = 'a[data-external-link="true"], a[href^="http://" i], a[href^="https://" i]'

export function linkAt(target: EventTarget | null): PlacedLink | null {
  const inside = target instanceof Element ? target : (target as Node | null)?.parentElement
  const element = inside?.closest<HTMLElement>('a[data-entity-link], a[href]')
  const link = element && classifyPreviewLink(element)
  return element && link ? { link, element } : null
}

/** The link that is selected, or that the caret stands in or touches. */
export function linkAtCaret({ state: { selection }, view }: Editor): PlacedLink | null {
  if (selection instanceof NodeSelection) return linkAt(view.nodeDOM(selection.from))
  const beside = (side: number) => linkAt(view.domAtPos(selection.from, side).node)
  return beside(1) ?? beside(-1)
}

function classifyPreviewLink(element: HTMLElement): PreviewLink | null {
  const href = addressOf(element)
  if (!href) return null
  const entity = parseEntityHref(href)
  if (entity) {
    const isSpeaker = element.hasAttribute('data-dialogue-speaker-preview')
    return { kind: 'entity', ...entity, isSpeaker }
  }
  if (!element.matches(EXTERNAL_LINK))
    return { kind: 'other', href, isMail: /^mailto:/i.test(href) }
  const id = element.getAttribute('data-external-link-id') ?? ''
  return {
    kind: 'external',
    href,
    externalLinkId: /^\d+$/.test(id) ? Number(id) : null,
    title: element.title || element.textContent?.trim() || href,
  }
}
