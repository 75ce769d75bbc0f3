/** Two help pages may stand side by side, so the id counts only below `scroller`. */
export const scrollToHeading = (scroller: HTMLElement | null, id: string) =>
  [...(scroller?.querySelectorAll('[id]') ?? [])]
    .find(element => element.id === id)
    ?.scrollIntoView({ block: 'start' })
