import type { LabelledEntity } from '@pages/foundation/data/labels/entity-labels'
import { Separator } from '@pages/foundation/kit/separator'
import type { ReactNode } from 'react'
import { TagManager } from './tag-manager'

type EntityTitleTagRowProps = LabelledEntity & {
  readonly readonly?: boolean
  readonly leadingAction?: ReactNode
}

/** The tags below a document's title, aligned like it. */
export const EntityTitleTagRow = ({ leadingAction, ...entity }: EntityTitleTagRowProps) => (
  <div
    className="mt-2 flex min-h-5 flex-wrap items-center gap-2 font-sans text-sm select-none [justify-content:inherit]"
    data-tutorial={entity.entityType === 'segment' ? 'segment-tags' : undefined}
  >
    <TagManager {...entity} className="[justify-content:inherit]" />
    {leadingAction && <Separator orientation="vertical" className="h-4 self-center" />}
    {leadingAction}
  </div>
)
