/*
 * Draws the sidebar of the miniature: a banner, the project's name, a tree of manuscripts and,
 * below it, a panel of concepts. It builds the trees from the same sidebar kit parts for both
 * panels, through the local `Heading` and `Row`, and tells the panels apart by tone. Rows are
 * filled from `SAMPLE`, with the first chapter and the first character marked active.
 */
import CrownIcon from '@hugeicons/core-free-icons/CrownIcon'
import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import FilterIcon from '@hugeicons/core-free-icons/FilterIcon'
import FolderOpenIcon from '@hugeicons/core-free-icons/FolderOpenIcon'
import MaskTheater02Icon from '@hugeicons/core-free-icons/MaskTheater02Icon'
import Search01Icon from '@hugeicons/core-free-icons/Search01Icon'
import Sword03Icon from '@hugeicons/core-free-icons/Sword03Icon'
import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  SidebarItem,
  SidebarItemButton,
  SidebarItemIcon,
} from '@pages/foundation/kit/sidebar/sidebar-item'
import type { SidebarTone } from '@pages/foundation/kit/sidebar/sidebar-tone'
import { SidebarTreeChild, SidebarTreeSpine } from '@pages/foundation/kit/sidebar/sidebar-tree'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { CSSProperties } from 'react'
import { PreviewIcons } from './preview-icons'
import { SAMPLE } from './sample'

/**
 * Given to the heading and every row of the concepts panel. The upper panel passes no tone, so a
 * row added below without this one would be drawn like those above.
 */
const SLATE = 'secondary-sidebar'

/**
 * With no banner the `style` is undefined and the muted background shows in its place. The
 * characters take their colours from their position, `at + 1`, so the four of them run from colour
 * 1 for Maren to colour 4 for Ilse. A fifth would ask for a variable beyond the theme's four.
 * Names are also the keys within each tree.
 */
export function PreviewSidebar({ banner }: { readonly banner: CSSProperties | undefined }) {
  const { t } = useTranslation()
  return (
    <div
      data-testid="theme-preview-sidebar"
      className="flex w-80 flex-none flex-col overflow-hidden rounded-s-lg border-sidebar-border border-e bg-sidebar text-sidebar-foreground"
    >
      <div className="h-20 flex-none bg-center bg-cover bg-muted" style={banner} />
      <div className="flex items-center justify-between py-2 ps-4 pe-2">
        <span lang="en" className="font-medium font-serif text-foreground text-lg">
          {SAMPLE.project}
        </span>
        <PreviewIcons icons={[Delete02Icon, FilterIcon, FolderOpenIcon, Search01Icon]} />
      </div>
      <div className="px-2 pb-12">
        <Heading name={t('common.segments')} />
        <Row name={SAMPLE.queen} icon={CrownIcon} colour={1} />
        <SidebarTreeSpine>
          {SAMPLE.chapters.map((name, at) => (
            <SidebarTreeChild key={name}>
              <Row name={name} icon={File02Icon} level={1} isActive={at === 0} />
            </SidebarTreeChild>
          ))}
        </SidebarTreeSpine>
        <Row name={SAMPLE.rival} icon={MaskTheater02Icon} colour={3} />
      </div>
      <div
        data-testid="theme-preview-concepts"
        className="secondary-sidebar-surface faded-dot-bg flex-1 border-sidebar-border border-t p-2"
      >
        <Heading name={t('common.concepts')} tone={SLATE} />
        <Row name={SAMPLE.conceptType} icon={Sword03Icon} colour={2} tone={SLATE} />
        <SidebarTreeSpine>
          {SAMPLE.characters.map((name, at) => (
            <SidebarTreeChild key={name}>
              <Row
                name={name}
                icon={CubeIcon}
                colour={at + 1}
                level={1}
                tone={SLATE}
                isActive={at === 0}
              />
            </SidebarTreeChild>
          ))}
        </SidebarTreeSpine>
      </div>
    </div>
  )
}

type HeadingProps = { readonly name: string; readonly tone?: SidebarTone }

/**
 * Sets no `lang`, unlike `Row`, because its names are translated texts and not English samples.
 */
const Heading = ({ name, tone }: HeadingProps) => (
  <SidebarItem variant="section" tone={tone}>
    <SidebarItemButton render={<div />}>{name}</SidebarItemButton>
  </SidebarItem>
)

type RowProps = HeadingProps & {
  readonly icon: IconSvgElement
  /** One of the theme's four category colours. */
  readonly colour?: number
  /**
   * Left out for rows at the top; rows inside a `SidebarTreeSpine` pass 1.
   */
  readonly level?: number
  readonly isActive?: boolean
}

/**
 * Turns the number into a CSS variable, so 2 becomes `var(--colour-2)` and the icon follows the
 * theme without a new render. The test is for truthiness: 0 counts as no colour, just like a
 * missing value, which is why numbering starts at 1. Chapters pass none and keep the icon's
 * default. The `div` given as `render` stands in for a real button, as nothing here is meant to be
 * pressed.
 */
const Row = ({ name, tone, icon, colour, level, isActive }: RowProps) => (
  <SidebarItem tone={tone} level={level} lang="en">
    <SidebarItemButton render={<div />} active={isActive}>
      <SidebarItemIcon color={colour ? `var(--colour-${colour})` : undefined}>
        <LineIcon icon={icon} />
      </SidebarItemIcon>
      {name}
    </SidebarItemButton>
  </SidebarItem>
)
