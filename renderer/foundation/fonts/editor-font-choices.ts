import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { translate } from '../texts/translate'

/** A font as the editors keep it: a mode, and for "custom" the name of a family. */
export type ChosenFont = {
  readonly mode: EditorAppearanceValues['fontMode']
  readonly family: string | null
}

const FAMILY = 'family:'

/** One text for each font, and back. */
export const toFontValue = ({ mode, family }: ChosenFont) =>
  mode === 'custom' ? `${FAMILY}${family ?? ''}` : mode

export function fromFontValue(value: string): ChosenFont {
  if (value.startsWith(FAMILY)) return { mode: 'custom', family: value.slice(FAMILY.length) }
  return { mode: value as ChosenFont['mode'], family: null }
}

/** The fonts on offer, each once; those in use are among them even if they are missing. */
export function fontChoices(families: readonly string[], inUse: readonly ChosenFont[]) {
  const used = inUse.flatMap(({ mode, family }) => (mode === 'custom' && family ? [family] : []))
  return [
    { value: 'default', label: translate('common.default') },
    { value: 'serif', label: translate('topbarSettings.modes.serif') },
    { value: 'mono', label: translate('footer.monospace') },
    ...[...new Set([...families, ...used])].filter(Boolean).map(family => ({
      value: `${FAMILY}${family}`,
      label: families.includes(family) ? family : translate('footer.missingFont', { name: family }),
    })),
  ]
}
