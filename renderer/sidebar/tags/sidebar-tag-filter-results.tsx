import { scopeIcons } from '@pages/features/tags/scope-icons'
import { matchesTags, type Tag } from '@pages/features/tags/tag'
import { useConcepts } from '@pages/foundation/data/concepts/concepts'
import { inBookOrder } from '@pages/foundation/data/files/book-order'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import { nameWithHint, useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import {
  SidebarItem,
  SidebarItemButton,
  SidebarItemIcon,
  SidebarItemLabel,
} from '@pages/foundation/kit/sidebar/sidebar-item'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import type { DocumentKind } from '@shared/content/rich-content'
import { useLocation } from '@tanstack/react-router'
import { useAtomValue } from 'jotai'
import { SidebarSectionSkeleton } from '../sections/sidebar-section-skeleton'
import { sidebarTagFilterLogicAtom } from './tag-filter-state'

type TaggedItem = {
  readonly id: number
  readonly name: string
  readonly labels: readonly { readonly label: Tag }[]
}

type ResultsProps = { readonly projectId: number; readonly tags: readonly Tag[] }

/** Stands in place of the trees while the sidebar is filtered by tags. */
export function SidebarTagFilterResults({ projectId, tags }: ResultsProps) {
  const { t } = useTranslation()
  const logic = useAtomValue(sidebarTagFilterLogicAtom)
  const files = useProjectFiles(projectId)
  const allConcepts = useConcepts(projectId)
  if (!files.data || !allConcepts.data) {
    return files.isError || allConcepts.isError ? (
      <InlineLoadFailure
        queries={[files, allConcepts]}
        text={t('navigation.partFailed')}
        className="px-2"
      />
    ) : (
      <SidebarSectionSkeleton label={t('common.segments')} expanded />
    )
  }

  const ids = tags.map(({ id }) => id)
  const matches = ({ labels }: TaggedItem) =>
    matchesTags(
      labels.map(({ label }) => label),
      ids,
      logic,
    )
  const segments = inBookOrder(files.data).filter(matches)
  const concepts = allConcepts.data
    .map(row => ({ ...row.concepts, labels: row.labels }))
    .filter(matches)
  const names = tags.map(({ name }) => name).join(', ')
  return (
    <div className="grid grid-cols-1 min-h-0 flex-1 content-start gap-3 overflow-y-auto px-1.5">
      <p className="px-2 text-xs text-muted-foreground">
        {t(logic === 'AND' ? 'tagFilter.results.all' : 'tagFilter.results.any', { names })}
      </p>
      <ResultGroup type="segment" items={segments} />
      <ResultGroup type="concept" items={concepts} />
      {segments.length + concepts.length === 0 && (
        <p className="p-4 text-center text-muted-foreground">{t('tagFilter.results.none')}</p>
      )}
    </div>
  )
}

type ResultGroupProps = { readonly type: DocumentKind; readonly items: readonly TaggedItem[] }

function ResultGroup({ type, items }: ResultGroupProps) {
  const { t } = useTranslation()
  const hintOf = useNamesakeHints()
  const openPath = useLocation({ select: ({ pathname }) => pathname })
  if (items.length === 0) return null
  const title = t(`tagFilter.results.${type}`, { count: items.length })
  return (
    <section aria-label={title} className="grid grid-cols-1 gap-0.5">
      <h3 className="px-2 font-semibold">{title}</h3>
      {items.map(({ id, name }) => (
        <SidebarItem key={id}>
          <SidebarItemButton
            active={entityPath(type, id) === openPath}
            render={<PageLink to={entityPath(type, id)} />}
          >
            <SidebarItemIcon>
              <LineIcon icon={scopeIcons[type]} />
            </SidebarItemIcon>
            <SidebarItemLabel name={nameWithHint(name, hintOf(type, id))} />
          </SidebarItemButton>
        </SidebarItem>
      ))}
    </section>
  )
}
