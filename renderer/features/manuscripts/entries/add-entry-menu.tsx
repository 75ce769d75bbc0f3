import Add01Icon from '@hugeicons/core-free-icons/Add01Icon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import HeadingIcon from '@hugeicons/core-free-icons/HeadingIcon'
import LeftToRightListNumberIcon from '@hugeicons/core-free-icons/LeftToRightListNumberIcon'
import ParagraphSpacingIcon from '@hugeicons/core-free-icons/ParagraphSpacingIcon'
import { useCreateSegment } from '@pages/features/segments/use-create-segment'
import { inBookOrder } from '@pages/foundation/data/files/book-order'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import {
  type NewEntry,
  useCreateManuscriptEntry,
  useCreateTableOfContents,
} from '@pages/foundation/data/manuscripts/manuscript-entries'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
  MenuEntries,
} from '@pages/foundation/kit/dropdown-menu'
import { MenuSearch, MenuSearchResults } from '@pages/foundation/kit/menu-search'
import { attempt, reportFailure } from '@pages/foundation/kit/report-failure'
import { toast } from '@pages/foundation/kit/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { withTypingHeld } from '@pages/workspace/typed-ahead'
import { CONTENTS_WITHOUT_SEGMENT, EMPTY_SPACE_VARIANTS } from '@shared/manuscript/vocabulary'
import { messageOf } from '@shared/utils/message-of'
import { useState } from 'react'
import type { OfSection } from '../rules/of-section'

const SPACE_TEXTS = {
  quarter_1: 'quarterPage',
  quarter_2: 'halfPage',
  quarter_3: 'threeQuarterPage',
  page_break: 'pageBreak',
} as const

type Segment = { readonly id: number; readonly name: string }

type MenuProps = OfSection & { readonly onTitleAdded: (entryId: number) => void }

/** Everything is added at the section's end. */
export function ManuscriptAddEntryMenu({ manuscript, section, onTitleAdded }: MenuProps) {
  const { t } = useTranslation()
  const { mutateAsync: createEntry } = useCreateManuscriptEntry(manuscript.id)
  const { mutate: createContents } = useCreateTableOfContents(manuscript)
  const add = (entry: NewEntry) => attempt(() => createEntry({ ...entry, section_id: section.id }))
  const addTitle = () =>
    attempt(async () => {
      const title = { entry_type: 'title', title: '', section_id: section.id } as const
      const { id } = await withTypingHeld(() => createEntry(title))
      onTitleAdded(id)
    })
  const addContents = () =>
    createContents(undefined, {
      onError: error =>
        messageOf(error).includes(CONTENTS_WITHOUT_SEGMENT)
          ? toast.error(t('manuscript.panel.contentsInTrash'))
          : reportFailure(error),
    })
  const label = `${t('common.add')} ${t(`manuscript.panel.sections.${section.kind}`)}`
  return (
    <DropdownMenu>
      <DropdownMenuTrigger render={<Button variant="ghost" size="iconXs" aria-label={label} />}>
        <LineIcon icon={Add01Icon} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        {section.kind === 'front_matter' && (
          <DropdownMenuItem onClick={addContents}>
            <LineIcon icon={LeftToRightListNumberIcon} />
            {t('manuscript.panel.tableOfContents')}
          </DropdownMenuItem>
        )}
        <DropdownMenuItem onClick={addTitle}>
          <LineIcon icon={HeadingIcon} />
          {t('sidebar.manuscripts.addOptions.addTitle')}
        </DropdownMenuItem>
        <DropdownMenuSub>
          <DropdownMenuSubTrigger aria-haspopup="dialog">
            <LineIcon icon={File02Icon} />
            {t('common.shared.addSegment')}
          </DropdownMenuSubTrigger>
          <DropdownMenuSubContent hasField className="w-64">
            <SegmentChoices
              projectId={manuscript.project_id}
              onChoose={({ id, name }) =>
                add({ entry_type: 'segment', segment_id: id, title: name })
              }
            />
          </DropdownMenuSubContent>
        </DropdownMenuSub>
        <DropdownMenuSub>
          <DropdownMenuSubTrigger>
            <LineIcon icon={ParagraphSpacingIcon} />
            {t('sidebar.manuscripts.addOptions.addEmptySpace')}
          </DropdownMenuSubTrigger>
          <DropdownMenuSubContent>
            {EMPTY_SPACE_VARIANTS.map(variant => (
              <DropdownMenuItem
                key={variant}
                title={
                  variant === 'page_break'
                    ? t('sidebar.manuscripts.addOptions.pageBreakTooltip')
                    : undefined
                }
                onClick={() =>
                  add({
                    entry_type: 'empty_page_separator',
                    title: '',
                    empty_space_variant: variant,
                  })
                }
              >
                {t(`sidebar.manuscripts.addOptions.${SPACE_TEXTS[variant]}`)}
              </DropdownMenuItem>
            ))}
          </DropdownMenuSubContent>
        </DropdownMenuSub>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function SegmentChoices({
  projectId,
  onChoose,
}: {
  readonly projectId: number
  readonly onChoose: (segment: Segment) => unknown
}) {
  const { t } = useTranslation()
  const [search, setSearch] = useState('')
  const { data: files, error } = useProjectFiles(projectId)
  const segments = files ? inBookOrder(files) : []
  const { mutateAsync: createSegment } = useCreateSegment(null, { navigateOnSuccess: false })
  const matching = segments.filter(({ name }) =>
    name.toLowerCase().includes(search.trim().toLowerCase()),
  )
  const nothingFound = t(
    segments.length === 0
      ? 'common.shared.noSegmentsYet'
      : 'sidebar.manuscripts.addOptions.noMatchingSegments',
  )
  return (
    <>
      <MenuSearch
        value={search}
        onChange={setSearch}
        placeholder={t('common.shared.searchSegments')}
      />
      <MenuEntries>
        <MenuSearchResults>
          {matching.map(segment => (
            <DropdownMenuItem key={segment.id} onClick={() => onChoose(segment)}>
              <span className="truncate">{segment.name || t('common.shared.untitled')}</span>
            </DropdownMenuItem>
          ))}
          {matching.length === 0 && (
            <DropdownMenuItem disabled>
              {files ? nothingFound : (error?.message ?? t('common.loading'))}
            </DropdownMenuItem>
          )}
        </MenuSearchResults>
        <DropdownMenuSeparator />
        <DropdownMenuItem onClick={() => attempt(() => createSegment().then(onChoose))}>
          <LineIcon icon={Add01Icon} />
          {t('common.shared.newSegment')}
        </DropdownMenuItem>
      </MenuEntries>
    </>
  )
}
