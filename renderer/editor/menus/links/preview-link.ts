import { type ParsedEntityHref, parseEntityHref } from '@shared/content/entity-href'

/** What a link in the text leads to. */
export type PreviewLink =
  | (ParsedEntityHref & {
      readonly kind: 'entity'
      /** The name beside a speech, which stands for its speaker and can't be changed here. */
      readonly isSpeaker: boolean
    })
  | {
      readonly kind: 'external'
      readonly href: string
      readonly externalLinkId: number | null
      readonly title: string
    }

const PREVIEWED = 'a[data-entity-link], a[data-external-link="true"]'

export function findPreviewLink(target: EventTarget | null): HTMLElement | null {
  const element = target instanceof Element ? target : (target as Node | null)?.parentElement
  return element?.closest<HTMLElement>(PREVIEWED) ?? null
}

export function classifyPreviewLink(element: HTMLElement): PreviewLink | null {
  const href = element.getAttribute('href')
  if (!href) return null
  const entity = parseEntityHref(href)
  if (entity) {
    const isSpeaker = element.hasAttribute('data-dialogue-speaker-preview')
    return { kind: 'entity', ...entity, isSpeaker }
  }
  if (element.getAttribute('data-external-link') !== 'true') return null
  const id = element.getAttribute('data-external-link-id') ?? ''
  return {
    kind: 'external',
    href,
    externalLinkId: /^\d+$/.test(id) ? Number(id) : null,
    title: element.title || element.textContent?.trim() || href,
  }
}
