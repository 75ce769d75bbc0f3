const names = new Intl.Collator(undefined, { sensitivity: 'base', numeric: true })

/** The order of names in an index: with or without accents and capitals they are one, and 2 comes before 10. */
export const compareNames = names.compare

type Named = { readonly name: string }

/** For `sort`. Equal names keep their order. */
export const byName = (a: Named, b: Named) => compareNames(a.name, b.name)
