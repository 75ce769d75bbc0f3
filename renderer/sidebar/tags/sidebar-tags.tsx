import { CreateTagDialog } from '@pages/features/tags/dialogs/lazy-tag-dialogs'
import { EntityTagSubmenu } from '@pages/features/tags/entity-tag-submenu'
import type { Tag } from '@pages/features/tags/tag'
import { type LabelledEntity, useAddEntityLabel } from '@pages/foundation/data/labels/entity-labels'
import {
  type SidebarTagDisplayPreferences,
  useSidebarTagDisplayPreferences,
} from '@pages/foundation/data/preferences/sidebar-display-preferences'
import type { DocumentKind } from '@shared/content/rich-content'
import { SIDEBAR_TAG_DISPLAY_MAX_VISIBLE } from '@shared/preferences/sidebar-tag-display-preferences'
import { createContext, type ReactNode, useContext, useMemo, useState } from 'react'
import './sidebar-tags.css'

export type TaggedRow = Omit<LabelledEntity, 'projectId'>

type NewTag = TaggedRow & { readonly name: string }

type SidebarTags = {
  readonly projectId: number
  readonly display: Readonly<Record<DocumentKind, SidebarTagDisplayPreferences | undefined>>
  readonly createTag: (tag: NewTag) => void
}

const SidebarTagsContext = createContext<SidebarTags | null>(null)

export const useSidebarTags = () => useContext(SidebarTagsContext)

type ProviderProps = { readonly projectId: number; readonly children: ReactNode }

/** What all rows share about tags. It also holds the create dialog: a row's menu unmounts on closing. */
export function SidebarTagsProvider({ projectId, children }: ProviderProps) {
  const { data: segment } = useSidebarTagDisplayPreferences(projectId, 'segments')
  const { data: concept } = useSidebarTagDisplayPreferences(projectId, 'concepts')
  const [newTag, createTag] = useState<NewTag | null>(null)
  const { mutate: addLabel } = useAddEntityLabel()
  const tags = useMemo(
    () => ({ projectId, display: { segment, concept }, createTag }),
    [projectId, segment, concept],
  )
  return (
    <SidebarTagsContext value={tags}>
      {children}
      {newTag && (
        <CreateTagDialog
          projectId={projectId}
          initialName={newTag.name}
          initialScope={newTag.entityType}
          onCreated={({ id }) => addLabel({ ...newTag, projectId, labelId: id })}
          onClose={() => createTag(null)}
        />
      )}
    </SidebarTagsContext>
  )
}

export function RowTagSubmenu({ label, ...row }: TaggedRow & { readonly label?: string }) {
  const tags = useSidebarTags()
  if (!tags) return null
  return (
    <EntityTagSubmenu
      {...row}
      projectId={tags.projectId}
      triggerLabel={label}
      onCreateTag={name => tags.createTag({ ...row, name })}
    />
  )
}

export function tagDisplayMode({ maxVisibleTags }: SidebarTagDisplayPreferences) {
  if (maxVisibleTags === SIDEBAR_TAG_DISPLAY_MAX_VISIBLE.none) return 'none'
  return maxVisibleTags === SIDEBAR_TAG_DISPLAY_MAX_VISIBLE.selected ? 'selected' : 'all'
}

export function visibleTags(tags: readonly Tag[], display?: SidebarTagDisplayPreferences) {
  if (!display || tagDisplayMode(display) === 'none') return []
  if (tagDisplayMode(display) === 'all') return tags
  return tags.filter(({ id }) => display.visibleTagIds.includes(id))
}
