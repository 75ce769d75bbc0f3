import { useMemo } from 'react'
import { useCustomFonts } from '../data/preferences/custom-fonts'
import { fontCatalogue } from './font-catalog'

/** The built-in fonts and the writer's own, by name. */
export function useFontCatalogue() {
  const { data: customFonts } = useCustomFonts()
  return useMemo(() => fontCatalogue(customFonts ?? []), [customFonts])
}
