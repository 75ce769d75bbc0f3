/** A menu that its row opens as well, by a secondary click or by keyboard. */
export type MenuOpenState = {
  readonly open: boolean
  readonly onOpenChange: (isOpen: boolean) => void
  readonly onOpenChangeComplete?: (isOpen: boolean) => void
}
