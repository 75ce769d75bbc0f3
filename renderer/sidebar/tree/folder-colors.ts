import {
  type SidebarTone,
  useSidebarToneBackground,
} from '@pages/foundation/kit/sidebar/sidebar-tone'
import { readableSidebarColor } from '@pages/foundation/themes/page-colors'
import { normalizeHexColor } from '@themes/color/hex'
import { useMemo } from 'react'
import type { LineColors } from './tree-branch'

type ColoredFolder = { readonly id: number; readonly color: string | null }

/** The open folder's tint, on which its icon must still be seen. */
const CHIP_TINT = 0.26
const ICON_CONTRAST = 3

/** The colour of a folder's icon on the chip behind it. */
export function folderChipIconColor(color: string | null | undefined, sidebarBackground: string) {
  const hex = normalizeHexColor(color ?? '')
  if (!hex) return undefined
  const alpha = Math.round(CHIP_TINT * 255).toString(16)
  return readableSidebarColor(hex, {
    sidebarBackground,
    backgroundOverlay: hex.slice(0, 7) + alpha,
    minContrast: ICON_CONTRAST,
  })
}

const colorsOf = (color: string | null | undefined, background: string) => ({
  own: readableSidebarColor(color, { sidebarBackground: background }),
  chip: folderChipIconColor(color, background),
})

const previewName = (id: number, kind: 'own' | 'chip') => `--folder-${id}-${kind}`

/**
 * The colours of folders or types and their lines. Each is a CSS variable, so that a colour preview shows on all rows
 * without rerendering them.
 */
export function useFolderColors(tone?: SidebarTone) {
  const background = useSidebarToneBackground(tone)
  return useMemo(() => {
    const known = new Map<string, ReturnType<typeof colorsOf>>()
    const lookUp = (color: string) => {
      const colors = known.get(color) ?? colorsOf(color, background)
      known.set(color, colors)
      return colors
    }
    const variable = ({ id, color }: ColoredFolder, kind: 'own' | 'chip', fallback?: string) => {
      const value = (color && lookUp(color)[kind]) || fallback
      return `var(${[previewName(id, kind), value].filter(Boolean).join(', ')})`
    }
    return {
      own: (folder: ColoredFolder) => variable(folder, 'own'),
      chip: (folder: ColoredFolder) => variable(folder, 'chip'),
      /**
       * The lines that join its children: only the way to the open page, or all, have its colour. The
       * top level has none of its own.
       */
      lines: (folder: ColoredFolder | undefined, isColorful: boolean): LineColors => {
        const colorOr = (plain: string) => (folder ? variable(folder, 'own', plain) : plain)
        const plain = 'var(--sidebar-border)'
        return {
          plain: isColorful ? colorOr(plain) : plain,
          path: isColorful ? colorOr(plain) : colorOr('var(--sidebar-primary)'),
        }
      },
      /** Shows a colour on a folder's rows below `tree`; null takes it back. */
      preview: (tree: HTMLElement | null, { id }: ColoredFolder, color: string | null) => {
        const tried = colorsOf(color, background)
        for (const kind of ['own', 'chip'] as const) {
          const value = tried[kind]
          if (value) tree?.style.setProperty(previewName(id, kind), value)
          else tree?.style.removeProperty(previewName(id, kind))
        }
      },
    }
  }, [background])
}

export type FolderColors = ReturnType<typeof useFolderColors>
