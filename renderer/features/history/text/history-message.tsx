type Props = { readonly role: 'status' | 'alert'; readonly children: string }

/** Stands where a text would be. */
export const HistoryMessage = ({ role, children }: Props) => (
  <p
    role={role}
    className="m-auto max-w-md p-8 text-center text-base text-balance text-muted-foreground"
  >
    {children}
  </p>
)
