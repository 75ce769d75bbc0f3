import Tag01Icon from '@hugeicons/core-free-icons/Tag01Icon'
import { TagCheckItems } from '@pages/features/tags/tag-picker-menu'
import { useProjectLabels } from '@pages/foundation/data/labels/project-labels'
import {
  type SidebarScope,
  type SidebarTagDisplayPreferences,
  useSidebarTagDisplayPreferences,
  useUpsertSidebarTagDisplayPreferences,
} from '@pages/foundation/data/preferences/sidebar-display-preferences'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SIDEBAR_TAG_DISPLAY_MAX_VISIBLE } from '@shared/preferences/sidebar-tag-display-preferences'
import { toggled } from '@shared/utils/toggled'
import { tagDisplayMode } from './sidebar-tags'

type SubmenuProps = { readonly projectId: number; readonly scope: SidebarScope }

/** Which tags the rows of a section show, and how. */
export function SidebarTagFilterSubmenu({ projectId, scope }: SubmenuProps) {
  const { t } = useTranslation()
  const { data: labels = [] } = useProjectLabels(projectId)
  const { data: display } = useSidebarTagDisplayPreferences(projectId, scope)
  const { mutate } = useUpsertSidebarTagDisplayPreferences()
  if (!display) return null

  const mode = tagDisplayMode(display)
  const change = (fields: Partial<SidebarTagDisplayPreferences>) =>
    mutate({ ...fields, projectId, scope })
  const setMode = (chosen: typeof mode) =>
    change({ maxVisibleTags: SIDEBAR_TAG_DISPLAY_MAX_VISIBLE[chosen] })
  const toggleTag = (id: number) =>
    change({
      maxVisibleTags: SIDEBAR_TAG_DISPLAY_MAX_VISIBLE.selected,
      visibleTagIds: toggled(display.visibleTagIds, id),
    })
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>
        <LineIcon icon={Tag01Icon} />
        {t('sidebar.tags.filterLabel', { scope: t(`common.${scope}`) })}
      </DropdownMenuSubTrigger>
      <DropdownMenuSubContent className="w-52">
        <DropdownMenuRadioGroup value={mode} onValueChange={setMode}>
          <DropdownMenuRadioItem value="all">{t('sidebar.tags.showAll')}</DropdownMenuRadioItem>
          <DropdownMenuSub>
            <DropdownMenuSubTrigger onClick={() => mode !== 'selected' && setMode('selected')}>
              <span className="flex-1">{t('sidebar.tags.showSelected')}</span>
              {mode === 'selected' && <Glyph name="check" />}
            </DropdownMenuSubTrigger>
            <DropdownMenuSubContent className="w-56">
              <DropdownMenuLabel>{t('sidebar.tags.chooseTags')}</DropdownMenuLabel>
              <DropdownMenuSeparator />
              <TagCheckItems
                tags={labels}
                selectedLabelIds={display.visibleTagIds}
                onToggleLabel={toggleTag}
              />
            </DropdownMenuSubContent>
          </DropdownMenuSub>
          <DropdownMenuRadioItem value="none">{t('sidebar.tags.showNone')}</DropdownMenuRadioItem>
        </DropdownMenuRadioGroup>
        <DropdownMenuSeparator />
        <DropdownMenuLabel>{t('sidebar.tags.displayStyle')}</DropdownMenuLabel>
        <DropdownMenuRadioGroup
          aria-label={t('sidebar.tags.displayStyle')}
          value={display.tagStyle}
          onValueChange={tagStyle => change({ tagStyle })}
        >
          {(['full', 'compact'] as const).map(style => (
            <DropdownMenuRadioItem key={style} value={style}>
              {t(`sidebar.tags.style.${style}`)}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  )
}
