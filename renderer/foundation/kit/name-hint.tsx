/** At the end of a row, what tells its name from others. */
export const NameHint = ({ text }: { readonly text: string | null | undefined }) =>
  text && (
    <span className="ms-auto max-w-1/2 flex-none truncate ps-2 text-xs text-muted-foreground in-data-highlighted:text-inherit">
      {text}
    </span>
  )
