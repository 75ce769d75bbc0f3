/*
 * Renders one row of a numbered list of references: the number, an icon with the name, and under
 * them the words around the link. ReferenceEntry picks icon and colours by the reference's type
 * and passes them as children to Destination, which decides what a click does. Concepts and
 * segments become page links, notes go to the onOpenNote callback, and the rest opens its URL
 * outside the app or, without one, stays plain text.
 */
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import Link01Icon from '@hugeicons/core-free-icons/Link01Icon'
import StickyNote01Icon from '@hugeicons/core-free-icons/StickyNote01Icon'
import { ConceptIcon } from '@pages/foundation/concepts/concept-icon'
import { conceptColorStyle } from '@pages/foundation/concepts/concept-style'
import { openExternalLink } from '@pages/foundation/data/links/external-links'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import type { ReactNode } from 'react'

type Text = string | null | undefined

export type Reference = {
  readonly type: 'concept' | 'segment' | 'note' | 'image' | 'external'
  readonly id: number
  readonly name: string
  readonly icon: Text
  readonly color: Text
  readonly typeColor: Text
  readonly url?: Text
  readonly domain?: Text
  /** The words around the link. */
  readonly context: string
  readonly occurrenceCount: number
}

/**
 * The element is the clicked entry's whole button, taken from currentTarget, even when the click
 * landed on the icon or a label inside it.
 */
export type OpenNote = (noteId: number, entry: Element) => void

/**
 * Concepts have no key because ConceptIcon draws them; the isConcept check narrows the type, so
 * icons[type] compiles. Another type in Reference needs an icon here as well.
 */
const icons = {
  segment: File02Icon,
  note: StickyNote01Icon,
  image: Image01Icon,
  external: Link01Icon,
}

type Props = {
  readonly reference: Reference
  readonly number: number
  /** What it lies on, as hex. */
  readonly surface: string
  readonly onOpenNote: OpenNote
}

export function ReferenceEntry({ reference, number, surface, onOpenNote }: Props) {
  const { type, name, icon, color, typeColor, domain, context, occurrenceCount } = reference
  const isConcept = type === 'concept'
  // The hook returns a lookup function, called at once with this reference's type and id. A falsy
  // result leaves the hint out.
  const hint = useNamesakeHints()(type, reference.id)
  return (
    <li className="grid grid-cols-[1.25rem_minmax(0,1fr)] items-center gap-x-2">
      <span className="text-end text-xs text-muted-foreground tabular-nums">{number}</span>
      <Destination {...{ reference, onOpenNote }}>
        {isConcept ? (
          <ConceptIcon icon={icon} type={{ color: typeColor }} surface={surface} />
        ) : (
          <LineIcon icon={icons[type]} className="flex-none text-muted-foreground" />
        )}
        <span
          className="truncate"
          style={isConcept ? conceptColorStyle(color, typeColor, surface) : undefined}
        >
          {name}
        </span>
        {domain && <small>{domain}</small>}
        {hint && <small className="flex-1 truncate">{hint}</small>}
        {occurrenceCount > 1 && <small>x{occurrenceCount}</small>}
      </Destination>
      {/* a picture has no words around it, only its name again */}
      {context && type !== 'image' && (
        <p className="col-start-2 truncate ps-6 text-2xs text-muted-foreground italic">{context}</p>
      )}
    </li>
  )
}

type DestinationProps = Omit<Props, 'number' | 'surface'> & { readonly children: ReactNode }

/** Pictures have no page of their own. */
function Destination({ reference, onOpenNote, children }: DestinationProps) {
  const { t } = useTranslation()
  const { type, id, url } = reference
  if (type === 'concept' || type === 'segment') {
    return (
      <PageLink to={entityPath(type, id)} className="reference-link">
        {children}
      </PageLink>
    )
  }
  if (type === 'note') {
    return (
      <button
        type="button"
        className="reference-link"
        onClick={({ currentTarget }) => onOpenNote(id, currentTarget)}
      >
        {children}
      </button>
    )
  }
  // Images and external references get this far. A null, undefined or empty URL gives a span, so
  // there is nothing to click or focus.
  if (!url) return <span className="reference-link">{children}</span>
  // The opener tells of failure through its result, so a falsy one has to be turned into the toast
  // here.
  const open = async () => {
    if (!(await openExternalLink(url))) toast.error(t('editor.link.openFailed'))
  }
  return (
    <button type="button" className="reference-link" title={url} onClick={open}>
      {children}
    </button>
  )
}
