/** The icons of the installed packages, as the build serves them. */
declare module 'virtual:icons/groups' {
  /** Icons are grouped by the alphabet; each group begins with the name at its place here. */
  export const firstNames: readonly string[]
  export const loadGroup: readonly (() => Promise<{
    default: Readonly<Record<string, string>>
  }>)[]
}

declare module 'virtual:icons/pickable' {
  export const names: readonly string[]
}

declare module 'virtual:icons/marks' {
  export const names: readonly string[]
}
