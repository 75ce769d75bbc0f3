/*
 * Draws a card that groups the concepts a segment is related to under one relationship, with a
 * heading and a limited number of concept rows. The card takes its heading from the first concept,
 * and each row offers a menu to open its concept or delete the relationship to it. Rows beyond the
 * limit are summed up in a closing line.
 */
import ArrowRight02Icon from '@hugeicons/core-free-icons/ArrowRight02Icon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import Link04Icon from '@hugeicons/core-free-icons/Link04Icon'
import { ConceptIcon } from '@pages/foundation/concepts/concept-icon'
import { conceptColorStyle, useSurface } from '@pages/foundation/concepts/concept-style'
import { useDeleteRelationship } from '@pages/foundation/data/relationships/relationships'
import { toPercentString } from '@pages/foundation/format/numbers'
import { renderIconByName } from '@pages/foundation/icons/icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuSeparator,
  ContextMenuTrigger,
} from '@pages/foundation/kit/menus/context-menu'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import { useGraph } from '../graph-context'
import { MOST_CONCEPT_ROWS } from '../layout/card-sizes'
import type { RelatedConcept, RelationshipCard } from '../layout/graph-cards'
import { useCardColor } from './tree-card-frame'

export function SegmentGraphRelationshipCard({ card }: { readonly card: RelationshipCard }) {
  const { t } = useTranslation()
  const { concepts } = card
  // Name, icon and colour are read from the first concept and stand for the whole card. The list
  // must therefore not be empty, or this destructuring throws, and its concepts should share one
  // relationship.
  const { relationship_name: name, relationship_icon, relationship_color } = concepts[0]
  // Negative when there are fewer concepts than rows, hence the check for more than 0 below. If
  // the limit were 3, seven concepts would give three rows and a line for the other 4, while two
  // concepts would give -1 and no line.
  const hidden = concepts.length - MOST_CONCEPT_ROWS
  // The number in the header counts all concepts, including those without a row. A relationship
  // whose icon yields nothing gets the link icon.
  return (
    <section
      aria-label={t('segmentGraph.relationship.card', { name })}
      className="graph-card graph-relationship"
      style={useCardColor(relationship_color)}
    >
      <header>
        {renderIconByName(relationship_icon, { size: 14 }) ?? (
          <LineIcon icon={Link04Icon} size={14} />
        )}
        <span className="flex-1 truncate font-semibold text-foreground">{name}</span>
        <span className="text-xs tabular-nums">{concepts.length}</span>
      </header>
      {concepts.slice(0, MOST_CONCEPT_ROWS).map(concept => (
        <SegmentGraphRelationshipConcept key={concept.id} concept={concept} />
      ))}
      {hidden > 0 && (
        <p className="m-auto text-muted-foreground">
          {t('segmentGraph.relationship.more', { count: hidden })}
        </p>
      )}
    </section>
  )
}

function SegmentGraphRelationshipConcept({ concept }: { readonly concept: RelatedConcept }) {
  const { t } = useTranslation()
  const goTo = useGoTo()
  const surface = useSurface('background')
  // Each row has its own deletion state, so a running deletion disables the entry in this row's
  // menu and leaves the other rows usable.
  const removal = useDeleteRelationship(useGraph().projectId)
  const { name, type_color, inherited_type_color, image_url } = concept
  // Where to centre the cropped picture, horizontally then vertically. A missing axis becomes 50,
  // the middle, and `??` keeps a stored 0: 20 and null give 20 and 50 per cent.
  const focus = [concept.image_position_x, concept.image_position_y]
  // The two menu entries use different ids: going to the concept takes the concept's own, while
  // removal takes that of the relationship, so what is deleted is the link and not the concept.
  return (
    <ContextMenu>
      <ContextMenuTrigger
        tabIndex={0}
        title={name}
        className="flex h-19 items-start gap-2 px-3 pt-2"
        style={useCardColor(type_color)}
      >
        <span className="graph-card-tile">
          {image_url ? (
            <img
              src={image_url}
              alt=""
              draggable={false}
              className="size-8 object-cover"
              style={{ objectPosition: focus.map(axis => toPercentString(axis ?? 50)).join(' ') }}
            />
          ) : (
            <ConceptIcon
              icon={concept.icon}
              type={{ color: inherited_type_color }}
              surface={surface}
              size={18}
            />
          )}
        </span>
        <div className="min-w-0">
          <p
            className="w-fit max-w-full truncate font-semibold"
            style={conceptColorStyle(type_color, inherited_type_color, surface)}
          >
            {name}
          </p>
          <p className="line-clamp-3 text-2xs text-muted-foreground">
            {concept.excerpt || t('common.noDescription')}
          </p>
        </div>
      </ContextMenuTrigger>
      <ContextMenuContent>
        <ContextMenuItem onClick={() => goTo(entityPath('concept', concept.id))}>
          <LineIcon icon={ArrowRight02Icon} />
          {t('segmentGraph.relationship.goToConcept')}
        </ContextMenuItem>
        <ContextMenuSeparator />
        <ContextMenuItem
          variant="destructive"
          disabled={removal.isPending}
          onClick={() => attempt(() => removal.mutateAsync(concept.relationship_id))}
        >
          <LineIcon icon={Delete02Icon} />
          {t('segmentGraph.relationship.remove')}
        </ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  )
}
