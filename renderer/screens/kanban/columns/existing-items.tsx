import { ConceptIcon } from '@pages/foundation/concepts/concept-icon'
import { conceptColorStyle, useSurface } from '@pages/foundation/concepts/concept-style'
import { useConcepts } from '@pages/foundation/data/concepts/concepts'
import { inBookOrder } from '@pages/foundation/data/files/book-order'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import { useProjectImages } from '@pages/foundation/data/images/project-images'
import { useNamedNotes } from '@pages/foundation/data/notes/notes'
import type { KanbanEntityType } from '@shared/planning/kanban-board'
import type { CSSProperties, ReactNode } from 'react'

type ExistingItem = {
  readonly id: number
  readonly name: string
  readonly icon?: ReactNode
  readonly style?: CSSProperties
}

type ExistingItems = { readonly items?: readonly ExistingItem[]; readonly error: Error | null }

function useNoteItems(projectId: number): ExistingItems {
  const { data: items, error } = useNamedNotes(projectId)
  return { items, error }
}

function useSegmentItems(projectId: number): ExistingItems {
  const { data, error } = useProjectFiles(projectId)
  return { items: data && inBookOrder(data).map(({ id, name }) => ({ id, name })), error }
}

function useConceptItems(projectId: number): ExistingItems {
  const { data, error } = useConcepts(projectId)
  const surface = useSurface('popover')
  const items = data?.map(({ concepts: { id, name, icon, color }, concept_types: type }) => ({
    id,
    name,
    icon: <ConceptIcon icon={icon} type={type} surface={surface} />,
    style: conceptColorStyle(color, type?.color, surface),
  }))
  return { items, error }
}

function useImageItems(projectId: number): ExistingItems {
  const { data, error } = useProjectImages(projectId)
  const items = data?.map(({ id, name, thumbnail_url }) => ({
    id,
    name,
    icon: (
      <img
        src={thumbnail_url}
        alt=""
        loading="lazy"
        className="my-1 size-8 rounded-xs object-cover"
      />
    ),
  }))
  return { items, error }
}

/** What can be put on the board, by type. */
export const existingItemHooks = {
  note: useNoteItems,
  concept: useConceptItems,
  segment: useSegmentItems,
  image: useImageItems,
} satisfies Record<KanbanEntityType, unknown>
