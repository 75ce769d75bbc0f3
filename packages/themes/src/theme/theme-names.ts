/** A slug for a theme's name. What has no Latin letters or digits gives an invalid one. */
export function slugifyThemeName(name: string): string {
  return name
    .trim()
    .toLowerCase()
    .replaceAll(/['"]/g, '')
    .replaceAll(/[^a-z0-9]+/g, '-')
    .replaceAll(/^-|-$/g, '')
}

export const isValidThemeSlug = (slug: string) => /^[a-z0-9]+(?:-[a-z0-9]+)*$/.test(slug)

export function assertValidThemeSlug(slug: string): void {
  if (isValidThemeSlug(slug)) return
  throw new Error(
    'Theme names may only use letters, numbers, and hyphens. Spaces are converted to hyphens.',
  )
}

export const customThemeId = (slug: string) => `custom:${slug}`

/** Under this id the theme editor shows what is not saved yet. */
export const CUSTOM_DRAFT_THEME_ID = 'custom-draft-current'

/** "dark-academia" as "Dark Academia". */
export function themeDisplayName(slug: string): string {
  const words = slug.split('-').filter(Boolean)
  return words.map(word => word[0]!.toUpperCase() + word.slice(1)).join(' ')
}
