/*
 * Offers grouped themes in a dropdown menu, behind either an icon or a field that shows the
 * current theme. It keeps no selection itself: `value` comes in, the chosen id goes out through
 * `onValueChange`, and the caller has to pass the new value back. Each swatch carries its theme's
 * id, so the styles for that id must be on the page for its colours to show.
 */
import PaintBoardIcon from '@hugeicons/core-free-icons/PaintBoardIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { BUNDLED_THEME_IDS } from '@themes/theme/built-in-themes'
import { themeDisplayName } from '@themes/theme/theme-names'
import { Fragment, type ReactNode } from 'react'
import { Button } from '../kit/button'
import { mergeClassNames } from '../kit/class-names'
import { Glyph } from '../kit/glyph'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuGroup,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '../kit/menus/dropdown-menu'
import { ThemeSwatch } from './theme-swatch'

export type ThemeOption = { readonly id: string; readonly slug: string; readonly name: string }
/**
 * The label is also the React key of the group, so no two groups of a menu may share one.
 */
export type ThemeGroup = { readonly label: string; readonly options: readonly ThemeOption[] }

/** The themes that come with the program, as a menu offers them. */
export const BUNDLED_THEME_CHOICES: readonly ThemeOption[] = BUNDLED_THEME_IDS.map(id => ({
  id,
  slug: id,
  name: themeDisplayName(id),
}))

interface ThemePickerMenuProps {
  value: string
  onValueChange: (themeId: string) => void
  groups: readonly ThemeGroup[]
  /**
   * The tooltip of the icon; on the field it is read out before the theme's name.
   */
  changeThemeLabel: string
  /** An icon alone, for a bar. */
  small?: boolean
  /**
   * Blocks the choice of a theme, not the menu: it still opens.
   */
  disabled?: boolean
  /**
   * This and `afterThemes` stand outside the radio group, so they do not scroll with the list of
   * themes.
   */
  beforeThemes?: ReactNode
  afterThemes?: ReactNode
  /**
   * Goes to the trigger, not to the menu.
   */
  className?: string
}

/** A menu in which every theme shows its own colours. */
export function ThemePickerMenu({
  value,
  onValueChange,
  groups,
  changeThemeLabel,
  small = true,
  disabled = false,
  beforeThemes,
  afterThemes,
  className,
}: ThemePickerMenuProps) {
  // Empty groups go first, since the separators below count positions: if the first of two groups
  // is empty, the second moves to 0 and gets no line above it.
  const shownGroups = groups.filter(group => group.options.length > 0)
  const current = shownGroups.flatMap(group => group.options).find(option => option.id === value)
  // A value that no group offers, such as the id of a draft, is shown as it is.
  const name = current?.name ?? value
  return (
    <DropdownMenu>
      {small ? (
        <DropdownMenuTrigger
          render={<Button variant="icon" tooltip={changeThemeLabel} tooltipPosition="bottom" />}
          className={className}
        >
          <HugeiconsIcon icon={PaintBoardIcon} size={16} strokeWidth={1.5} aria-hidden="true" />
        </DropdownMenuTrigger>
      ) : (
        <DropdownMenuTrigger
          aria-label={`${changeThemeLabel}: ${name}`}
          className={mergeClassNames('field w-48', className)}
        >
          <ThemeSwatch themeId={value} />
          <span className="min-w-0 flex-1 truncate text-start leading-5">{name}</span>
          <Glyph name="chevronDown" className="text-muted-foreground" />
        </DropdownMenuTrigger>
      )}
      <DropdownMenuContent align="end" sideOffset={8} className="w-64">
        {beforeThemes}
        <DropdownMenuRadioGroup
          value={value}
          onValueChange={onValueChange}
          className="max-h-80 overflow-y-auto"
        >
          {shownGroups.map((group, at) => (
            <Fragment key={group.label}>
              {at > 0 && <DropdownMenuSeparator />}
              <DropdownMenuGroup>
                <DropdownMenuLabel>{group.label}</DropdownMenuLabel>
                {group.options.map(option => (
                  <DropdownMenuRadioItem key={option.id} value={option.id} disabled={disabled}>
                    <ThemeSwatch themeId={option.id} />
                    <span className="min-w-0 truncate">{option.name}</span>
                  </DropdownMenuRadioItem>
                ))}
              </DropdownMenuGroup>
            </Fragment>
          ))}
        </DropdownMenuRadioGroup>
        {afterThemes}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
