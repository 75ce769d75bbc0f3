/*
 * Shows stored blocks of narration with their numbers, folded to a fixed height with a button to
 * unfold them. The text is always rendered in full and only clipped, so its real height can be
 * measured to decide whether the button is needed. Focus inside the text also unfolds it, since a
 * link below the fold would otherwise take the focus unseen.
 */
import { Button } from '@pages/foundation/kit/button'
import { useElementSize } from '@pages/foundation/kit/watch/use-element-size'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ContextBlock } from '@shared/dialogue/dialogue-lines'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { useId, useState } from 'react'
import { StoredBlockText } from './stored-block-text'

type Props = {
  readonly projectId: number
  readonly blocks: readonly ContextBlock[]
  readonly onOpen: (entity: DocumentOwner) => void
}

/** Three lines of 12 px. */
const COLLAPSED_HEIGHT = 58.5

/** The narration between two lines, folded to three lines until it is asked for. */
export function DialogueContextBlock({ blocks, ...textProps }: Props) {
  const { t } = useTranslation()
  const id = useId()
  const [isExpanded, setExpanded] = useState(false)
  // The ref sits on the inner element, which isn't clipped, so the full height is known even while
  // folded. Three lines of 19.5 px make 58.5 and need no button, while four make 78 and do. The
  // extra pixel in the comparison allows for rounding.
  const [size, sizeRef] = useElementSize()
  // Stands after the hooks, which have to run in the same order at each render.
  if (blocks.length === 0) return null
  // A block without an ordinal takes its index as its key. The prefix keeps such a key from
  // matching the ordinal of another block.
  return (
    <div className="dialogue-context">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: focus on a hidden mention unfolds the text */}
      <div
        id={id}
        className="overflow-hidden"
        style={{ maxHeight: isExpanded ? undefined : COLLAPSED_HEIGHT }}
        onFocus={() => setExpanded(true)}
      >
        <div ref={sizeRef}>
          {blocks.map((block, index) => (
            <div key={block.blockOrdinal ?? `unnumbered-${index}`} className="flex gap-2">
              <BlockNumber ordinal={block.blockOrdinal} />
              {block.type === 'horizontalRule' ? (
                <hr className="flex-1 self-center border-border" />
              ) : (
                <p className="min-w-0 whitespace-pre-wrap italic">
                  <StoredBlockText {...textProps} block={block} />
                </p>
              )}
            </div>
          ))}
        </div>
      </div>
      {size && size.height > COLLAPSED_HEIGHT + 1 && (
        <Button
          variant="link"
          size="xs"
          className="ms-7 px-0"
          aria-expanded={isExpanded}
          aria-controls={id}
          onClick={() => setExpanded(!isExpanded)}
        >
          {t(isExpanded ? 'concept.voices.readLess' : 'common.shared.readMore')}
        </Button>
      )}
    </div>
  )
}

export function BlockNumber({ ordinal }: { readonly ordinal: number | undefined }) {
  const { t } = useTranslation()
  // The empty span keeps the column, so the text of an unnumbered block lines up with the others.
  if (ordinal === undefined) return <span className="dialogue-number" />
  // Ordinals count from zero and readers from one: 0 is written as "001" and 41 as "042". A number
  // of more than three digits is written in full.
  const number = ordinal + 1
  return (
    <span
      aria-hidden="true"
      className="dialogue-number"
      title={t('concept.voices.sourceBlock', { number })}
    >
      {String(number).padStart(3, '0')}
    </span>
  )
}
